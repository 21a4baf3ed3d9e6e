#include "battle/boss_pattern.h"
#include "battle/fixture.h"
#include "engine/template.h"
#include "growth/arcana/arcana_stat.h"
#include "modes/framework/backgrounds.h"
#include "modes/framework/contents_manager.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

// The least that a mode consists of: its run, its boss, its spawner and its scene.
struct PlainRun : ContentsManager {
  static inline RunRules rules;
  PlainRun() : ContentsManager(rules) {}
  std::string course;
  void Get_Reword() override { course += "paid "; }
  void Success_Event() override {
    course += "won ";
    Get_Reword();
  }
  void Fail_Event() override {
    course += "lost ";
    ContentsManager::Fail_Event();
  }
};

constexpr HitRules kRules{.hero = {.takes = HitRules::Takes::EachHit, .raises = BossRaises}};

struct Boss : Monster {
  static inline BigInteger health = 1000, damage;
  BossPatten_Class* pattern = nullptr;
  bool barred = false;

  Boss() : Monster(kRules) {}
  void Created() override { pattern = &BossPatten_Class::Make(*this); }
  void Started() override {
    PlainRun& run = *World::Get().Find<PlainRun>();
    run.monster_ = this;
    playerAnimation = World::Get().Find<PlayerAnimation>();
    bar = run.screen->BossHp;
    MaxHealth = health;
    Health = health;
    pattern->Init(*playerAnimation, damage);
    Start(Strikes());
  }
  Routine Strikes() {
    while (true) {
      co_await Seconds(0.5);
      if (!playerAnimation) break;
      playerAnimation->GetDamage(damage, false, Dmage_Type::기본데미지, false, true, 1);
    }
  }
  bool StopsHits(bool) override { return barred; }
  BossPatten_Class* GetBossPatten_() override { return pattern; }
  void Death() override {
    World::Get().Find<PlainRun>()->Player_Stage_ = Player_Stage::Win;
    object().Destroy();
  }
};

struct Spawner : CreateMonster {
  void CreateUnit() override {
    CurrentMonster = &object().NewChild("boss").Add<Boss>();
    CurrentMonster->object().position = SpawnPoint;
    PlainRun& run = *World::Get().Find<PlainRun>();
    run.Start_Timer();
    run.UI_Start();
  }
};

const Template kScene(Template::Kind::Scene, "RunTest", [](Object& scene) {
  scene.NewChild("manager").Add<PlainRun>();
  scene.NewChild("spawner").Add<Spawner>();
  BackGround::Make(scene, {}, CD_BackGround);
});

struct RunTest : BattleTest {
  RunTest() { Enter("MainScene"); }  // where every player comes from
  void Begin(const BigInteger& health, const BigInteger& damage, const RunRules& rules = {}) {
    PlainRun::rules = rules;
    Boss::health = health;
    Boss::damage = damage;
    Enter("RunTest");
    WaitUntil([&] { return run().monster_.Get() != nullptr; });
    Hero().MaxHealth = 10000;
    Hero().Health = 10000;
  }
  PlainRun& run() { return *world.Find<PlainRun>(); }
  Boss& boss() { return dynamic_cast<Boss&>(*run().monster_); }
  BossPatten_Class& pattern() { return *boss().pattern; }
  float TimeLeft() { return run().screen->Timer_slider->Value(); }
};

const BigInteger kEndless = Power(10, 60);

TEST_F(RunTest, EndsByTheFirstOfThreeEnds) {
  using enum Player_Stage;
  const RunRules short_run{.Max_time = 5}, endurance{.Max_time = 5, .wins_by_time = true},
      hurried{.Max_time = 24, .hurries = true};  // 4 s, and 20 s at 1.5 times the speed
  const struct {
    const char* name;
    RunRules rules;
    BigInteger health, damage;
    Player_Stage end;
    double seconds, tolerance;
  } rows[]{{"the boss falls", {}, 1, 0, Win, 1, 1},
           {"the hero falls to the third blow", {}, kEndless, 4000, Death, 1.5, 0.1},
           {"the time is up", short_run, kEndless, 0, TimeOver, 5, 0.1},
           {"he stands to the end", endurance, kEndless, 0, Win, 5, 0.1},
           {"the last 20 seconds hurry", hurried, kEndless, 0, TimeOver, 17.33, 0.1}};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    std::vector<bool> card;
    const Connection follower = ArcanaStat::아르카나관리이벤트.Follow([&](bool acts) { card.push_back(acts); });
    Begin(row.health, row.damage, row.rules);
    const double begin = clock.Seconds();
    WaitUntil([&] { return run().Player_Stage_ != Nomal; }, 30);
    EXPECT_NEAR(clock.Seconds() - begin, row.seconds, row.tolerance);
    run().Player_Stage_ = row.end == Win ? Death : Win;  // too late
    Wait(3);
    EXPECT_EQ(run().Player_Stage_, row.end);
    EXPECT_EQ(run().course, row.end == Win ? "won paid " : "lost ");
    EXPECT_EQ(world.TimeScale(), 1);
    EXPECT_EQ(card, (std::vector{true, false}));
    EXPECT_FALSE(Spawner().CurrentMonster);
    EXPECT_EQ(PopupManager::Count(), row.end == Win ? 0u : 1u);
    PopupManager::AllClose_PopUp();
  }
}

TEST_F(RunTest, HasNoEndOnceItIsLeft) {
  Begin(kEndless, 0, {.Max_time = 5});
  Wait(4);
  game.InStartFadeAnim("MainScene");
  Wait(1.8);
  EXPECT_EQ(run().course, "");
  EXPECT_EQ(run().Player_Stage_, Player_Stage::Nomal);
  WaitUntil([&] { return !game.IsChangingScene(); });
  EXPECT_EQ(world.TimeScale(), 1);
}

TEST_F(RunTest, APatternGrowsWithTheDangerOfTheBoss) {
  Begin(1000, 0);
  boss().barred = true;
  using enum Boss_Buff;
  const struct {
    int health;
    float armor, evasion;
    int power;
  } rows[]{{1000, 15, 50, 10}, {750, 20, 70, 20}, {500, 25, 90, 30}, {250, 35, 120, 40}};
  for (const auto& row : rows) {
    boss().Health = row.health;
    boss().Armor = boss().Evasionrate = 0;
    pattern().power_Up = 0;
    for (const Boss_Buff kind : {방어력, 방어력, 회피, 공격력증가}) pattern().Skill(kind);
    EXPECT_EQ(boss().Armor, 2 * row.armor);
    EXPECT_EQ(boss().Evasionrate, row.evasion);
    EXPECT_EQ(pattern().power_Up, row.power);
  }
  pattern().Skill(힐);
  Wait(0.9);
  EXPECT_EQ(boss().Health, 250);
  Wait(0.2);
  EXPECT_EQ(boss().Health, 340);
}

TEST_F(RunTest, TroublesLastForTheirTime) {
  Begin(kEndless, 0);
  const BossPatten_Class& now = pattern();
  const struct {
    Boss_Buff kind;
    std::function<float()> value;
    float strength, seconds;
  } rows[]{{Boss_Buff::반사, [&] { return now.Is_Reflection ? now.Reflection_Damage : 0.f; }, 20, 3.5f},
           {Boss_Buff::약점, [&] { return static_cast<float>(now.Player_Week); }, 90, 4.5f},
           {Boss_Buff::흡혈, [&] { return now.Is_Vampire ? now.Vampire_Hill : 0; }, 0.5f, 3},
           {Boss_Buff::위협, [&] { return static_cast<float>(now.ThreatPercent); }, 35, 4}};
  for (const auto& row : rows) {
    pattern().Skill(row.kind);
    EXPECT_EQ(row.value(), row.strength);
    Wait(row.seconds - 0.1);
    EXPECT_EQ(row.value(), row.strength);
    Wait(0.2);
    EXPECT_EQ(row.value(), 0);
  }
}

TEST_F(RunTest, TheHeroIsSlowedAndStunned) {
  Begin(kEndless, 0);
  const auto speed = [&] { return Hero().animator->Get("AttackSpeed"); };
  Wait(1);
  const float usual = speed();
  boss().Step = 4;
  pattern().Skill(Boss_Buff::둔화);
  for (const double seconds : {0.1, 3.8}) {
    Wait(seconds);
    EXPECT_FLOAT_EQ(speed(), usual * 0.6f);
  }
  Wait(3);
  EXPECT_FLOAT_EQ(speed(), usual);
  boss().Step = 1;
  pattern().Skill(Boss_Buff::스턴);
  const std::pair<double, bool> rows[]{{0.2, false}, {0.2, true}, {1.3, true}, {0.2, false}};
  for (const auto& [seconds, stunned] : rows) {
    Wait(seconds);
    EXPECT_EQ(Hero().animator->Is("Stun"), stunned);
  }
}

TEST_F(RunTest, ExhaustionTakesWholeSecondsAndMayEndTheRun) {
  Begin(kEndless, 0, {.Max_time = 10});
  boss().Step = 2;
  const float before = TimeLeft();
  pattern().Skill(Boss_Buff::탈진);
  EXPECT_FLOAT_EQ(TimeLeft(), before - 2);
  run().Less_Time(60);
  Frames(2);
  EXPECT_EQ(run().Player_Stage_, Player_Stage::TimeOver);
}

TEST_F(RunTest, PoisonStacksAndStopsWithTheRun) {
  Begin(kEndless, 0);
  pattern().Init(Hero(), 400);
  const BigInteger full = *Hero().Health;
  const auto lost = [&] { return BigInteger(full - *Hero().Health); };
  pattern().Skill(Boss_Buff::중독);
  const BigInteger dose = lost();
  EXPECT_GT(dose, 0);
  pattern().Skill(Boss_Buff::중독);
  EXPECT_EQ(lost(), dose);
  Wait(1.1);
  EXPECT_EQ(lost(), 3 * dose);
  run().Player_Stage_ = Player_Stage::TimeOver;
  pattern().Skill(Boss_Buff::마법강타);
  Wait(3);
  EXPECT_EQ(lost(), 3 * dose);
}

TEST_F(RunTest, ArcanaCardsHitWithWhatWasAddedUp) {
  Begin(10000, 0);
  Boss& target = boss();
  target.barred = true;
  target.아르카나_축적데미지피해(100, 축적데미지타입::통합, 3);
  EXPECT_EQ(target.Health, 10000);
  target.데미지축적계산(1);
  target.데미지축적함수(100, 피해량측정기::데미지타입::모험가);
  target.데미지축적함수(40, 피해량측정기::데미지타입::용병);
  Wait(1.1);
  target.데미지축적함수(1000, 피해량측정기::데미지타입::모험가);  // too late
  const std::pair<축적데미지타입, int> rows[]{
      {축적데미지타입::모험가, 150}, {축적데미지타입::용병, 60}, {축적데미지타입::통합, 210}};
  for (const auto& [kind, dealt] : rows) {
    target.Health = 10000;
    target.아르카나_축적데미지피해(50, kind, 3);
    EXPECT_EQ(target.Health, 10000 - dealt);
  }
  target.Health = 5000;
  target.아르카나_현재최대HP데미지(10, 퍼센트데미지타입::현재);
  EXPECT_EQ(target.Health, 4500);
  target.아르카나_현재최대HP데미지(12.5f, 퍼센트데미지타입::최대);
  EXPECT_EQ(target.Health, 3250);
}

TEST_F(RunTest, TheMeterListsThoseWhoHaveHit) {
  Begin(kEndless, 0);
  const auto shows = [&](std::string_view wanted) {
    const auto texts = run().screen->object().GetAllBelow<Text>();
    return std::ranges::any_of(texts, [&](const Text* text) { return text->Get() == wanted; });
  };
  Tap(*run().screen->딜미터기열기);
  boss().barred = true;
  Wait(1);
  const bool hit_before = shows("모험가");
  boss().Soldier_Damage(12345, 0, Dmage_Type::기본데미지, false);
  EXPECT_TRUE(shows("용병"));
  EXPECT_TRUE(shows("1만2345"));
  EXPECT_FALSE(shows("도우미"));
  boss().barred = false;
  Wait(2);
  EXPECT_TRUE(shows("모험가"));
  EXPECT_FALSE(hit_before);
}

TEST_F(RunTest, TheWayOutAsksFirst) {
  Begin(kEndless, 0);
  Tap(*run().screen->던전나가기);
  Tap(*PopupManager::Top(), "계속 싸우기");
  EXPECT_EQ(PopupManager::Count(), 0u);
  Tap(*run().screen->던전나가기);
  Tap(*PopupManager::Top(), "나가기");
  EXPECT_TRUE(game.IsChangingScene());
}

}  // namespace
