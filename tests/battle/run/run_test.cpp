#include "battle/fixture.h"
#include "battle/hero/rig.h"
#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "engine/objects/template.h"
#include "growth/arcana/arcana_stat.h"
#include "shell/error_popup.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

// The least that a mode consists of: its run, its boss, its spawner and its scene.
struct PlainRun : ContentsManager {
  static inline RunRules rules;
  PlainRun() : ContentsManager(rules) {}
  std::string course;
  static inline bool has_floor = true;
  bool HasFloor() const override { return has_floor; }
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

const BigInteger kEndless = Power(10, 60);

constexpr HitRules kRules{.hero = {.takes = HitRules::Takes::EachHit, .raises = BossRaises, .reflects = 10},
                          .mercenary = {.takes = HitRules::Takes::EachHit}};

struct Boss : ModeBoss {
  static inline BigInteger health = 1000, damage;
  static inline StrikeRules strikes;
  bool barred = false;

  Boss() : ModeBoss(kRules, strikes) {}
  void Created() override { Wear(LookOfMonster(0, true)); }
  void Started() override {
    Join({health, damage});
    Start(Strikes());
  }
  Routine Strikes() {
    while (true) {
      co_await Seconds(0.5);
      if (damage > 0) Base_Attack({.Is_Continuousattack = true, .Evasionrate_Ignore = true});
    }
  }
  bool StopsHits(bool) override { return barred; }
  using ModeBoss::AttackEvery;
  using ModeBoss::Base_Attack;
  using ModeBoss::body;
  using ModeBoss::BossPattern;
  using ModeBoss::Damage;
  using ModeBoss::Wear;
};

const Template kScene(Template::Kind::Scene, "RunTest", [](Object& scene) {
  scene.NewChild("manager").Add<PlainRun>();
  scene.NewChild("spawner").Add<ModeSpawner<Boss>>();
  BackGround::Make(scene, {}, CD_BackGround);
});

// Someone who waits for the hero, and talks for a second before they fight.
struct Teacher : ModeBoss {
  Teacher() : ModeBoss(kRules, {.has_patterns = false}) {}
  void Created() override { Wear(LookOfMonster(0, true)); }
  Routine Meet() {
    co_await Seconds(1);
    Join({kEndless, 0});
    World::Get().Find<CreateMonster>()->CreateUnit();
    playerAnimation->Set_Trigger_Animation("Fight");
  }
};

const Template kMeeting(Template::Kind::Scene, "MeetingTest", [](Object& scene) {
  scene.NewChild("manager").Add<PlainRun>();
  Object& teacher = scene.NewChild("teacher");
  scene.NewChild("spawner").Add<EncounterSpawner>(teacher.Add<Teacher>());
  teacher.position.x = 8.75f;
  Encounter_BackGround::Make(scene, {}, teacher, 6, [&teacher] {
    Teacher& met = *teacher.Get<Teacher>();
    met.Start(met.Meet());
  });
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
  BossPatten_Class& pattern() { return *boss().BossPattern; }
  float TimeLeft() { return run().screen->Timer_slider->Value(); }
};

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

TEST_F(RunTest, AddsUpWhatATargetWithoutHealthTakes) {
  Begin(0, 0, {.Max_time = 5, .has_boss = false});
  stats.base_minimum_Damage = stats.base_maximum_Damage = 100;
  WaitUntil([&] { return run().TotalDamage > 0; });
  EXPECT_EQ(run().screen->result->Get(), Publiclibrary::Change_Unit(run().TotalDamage));
  const BigInteger before = run().TotalDamage;
  boss().아르카나_현재최대HP데미지(50, 퍼센트데미지타입::현재);
  boss().데미지축적계산(1);
  boss().데미지축적함수(1000, 피해량측정기::데미지타입::모험가);
  boss().아르카나_축적데미지피해(50, 축적데미지타입::모험가, 3);
  EXPECT_EQ(run().TotalDamage, before + 1500);
  WaitUntil([&] { return run().Player_Stage_ == Player_Stage::TimeOver; });
}

TEST_F(RunTest, ItsTimeBeginsOnceHoweverManyMonstersCome) {
  Begin(kEndless, 0, {.Max_time = 5});
  Wait(2);
  Spawner().CreateUnit();
  Wait(3.1);
  EXPECT_EQ(run().Player_Stage_, Player_Stage::TimeOver);
}

TEST_F(RunTest, AnApproachAsksOnceWhateverTheHeroDoes) {
  PlainRun::rules = {};
  Boss::health = kEndless;
  Boss::damage = 0;
  for (const bool idles : {false, true}) {
    Enter("RunTest");
    if (idles) Hero().Set_Trigger_Animation("Idle");
    Wait(0.7);
    EXPECT_TRUE(Spawner().CurrentMonster) << idles;
    Spawner().CurrentMonster = nullptr;
    Wait(3);
    EXPECT_EQ(Spawner().object().GetAllBelow<Boss>().size(), 1u) << idles;
  }
}

TEST_F(RunTest, AnEndlessOneHasNoClock) {
  Begin(kEndless, 0, {.Max_time = RunRules::kEndless});
  Wait(2);
  EXPECT_TRUE(run().IsRunning());
  EXPECT_FALSE(run().screen->Timer_slider->IsShown());
}

TEST_F(RunTest, NoneStartsBeyondTheLastFloor) {
  PlainRun::has_floor = false;
  Enter("RunTest");
  Frames(2);
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::보스최고층도달));
  Spawner().CreateUnit();
  PlainRun::has_floor = true;
  EXPECT_FALSE(Spawner().CurrentMonster);
  WaitUntil([&] { return world.SceneName() == "MainScene"; });
}

TEST_F(RunTest, ABossKeepsHisRhythmAndHisBodyFallsAfterHim) {
  Begin(kEndless, 0);
  boss().Damage = 1000;
  boss().Start(boss().AttackEvery(2, {.Is_Continuousattack = true, .Evasionrate_Ignore = true}));
  const BigInteger blow = Scaled(1000, Hero().ArmorCal());
  for (const auto& [seconds, blows] : {std::pair(1.9, 0), {0.2, 1}, {2, 2}}) {
    Wait(seconds);
    EXPECT_EQ(Hero().Health, 10000 - blows * blow);
  }
  boss().Health = 0;
  Wait(0.3);
  EXPECT_FALSE(run().monster_);
  EXPECT_TRUE(world.Find<MonsterBody>());
  Wait(0.5);
  EXPECT_FALSE(world.Find<MonsterBody>());
}

TEST_F(RunTest, TheHerosLungesLeaveTheBossesFaceFree) {
  constexpr Vec2 kCheek{0.6f, 0.57f};  // from his neck
  Begin(kEndless, 0);
  const Object* head = nullptr;
  Hero().rig->object().Visit([&](Object& part) {
    if (part.name == "head") head = &part;
    return true;
  });
  float nearest = 100;
  for (int frame = 0; frame < 300; ++frame) {
    Frames(1);
    const float room = boss().Body()->FaceEdge(false) - (head->WorldMatrix() * kCheek).x;
    nearest = std::min(nearest, room);
  }
  EXPECT_GT(nearest, -0.1f);
  EXPECT_LT(nearest, 0.5f) << "he does lunge at it";
}

TEST_F(RunTest, WhateverABossStrikesWithHisFaceStaysBesideTheHerosAndOnTheScreen) {
  constexpr int kWindUp = 21, kFrames = 45;
  Begin(kEndless, 0);
  const float edge = world.camera.ToScreen().Back({kScreen.x, 0}).x;
  std::map<std::string, MonsterLook> opponents;
  for (int kind = 0; kind < kMonsterKinds; ++kind) {
    const MonsterLook look = LookOfMonster(kind, true);
    opponents.emplace(look.creature->name, look);
  }
  for (const char* picture : {"ladders/teacher", "ladders/wraith", "ladders/golem", "ladders/swordsman"})
    opponents.emplace(picture, LookOfPicture(picture));
  for (const auto& [name, look] : opponents) {
    boss().Wear(look);
    boss().body->WindUp(0.35f);
    for (int frame = 0; frame < kFrames; ++frame) {
      if (frame == kWindUp) boss().body->Strike(Hero().Get_BodyPos());
      Frames(1);
      EXPECT_GT(boss().Body()->FaceEdge(false), boss().Body()->front - 0.3f) << name << " " << frame;
      EXPECT_LT(boss().Body()->FaceEdge(true), edge + 0.2f) << name << " " << frame;
    }
  }
}

TEST_F(RunTest, MayBeginWithSomeoneWhoWaits) {
  PlainRun::rules = {};
  Enter("MeetingTest");
  Wait(1.5);
  EXPECT_FALSE(run().monster_) << "he has a second to talk";
  EXPECT_FALSE(Hero().Get_State());
  Wait(1);
  ASSERT_TRUE(run().monster_);
  EXPECT_LT(TimeLeft(), 60);
  WaitUntil([&] { return run().monster_->Health < kEndless; });
}

TEST_F(RunTest, NeedsNoneOfTheUsualHeroes) {
  PlainRun::rules = {.Max_time = 1};
  world.Scene().DestroyChildren();
  world.Scene().NewChild("manager").Add<PlainRun>().Start_Timer();
  Wait(1.1);
  EXPECT_EQ(run().course, "lost ");
}

TEST_F(RunTest, ItsTimeStandsStillOnceTheGameHasFailed) {
  Begin(kEndless, 0);
  const float before = TimeLeft();
  ShowError("test", "test");
  Wait(1);
  EXPECT_EQ(TimeLeft(), before);
}

TEST_F(RunTest, AStrikeFollowsTheRulesOfItsBoss) {
  const struct {
    const char* name;
    StrikeRules rules;
    std::function<void(BossPatten_Class&)> set;
    int least, most;  // of 1000, a strike of half
    int healed;       // of 1000 full health
  } rows[]{
      {"plain", {}, [](auto&) {}, 500, 500, 0},
      {"critical", {}, [](auto& pattern) { pattern.Critical_Rate = 101; }, 1000, 1000, 0},
      {"stronger", {}, [](auto& pattern) { pattern.power_Up = 40; }, 700, 700, 0},
      {"it never grows", {.grows = false}, [](auto& pattern) { pattern.power_Up = 40; }, 500, 500, 0},
      {"it varies", {.varies = true}, [](auto&) {}, 400, 590, 0},
      {"it steals life", {}, [](auto& pattern) { pattern.Is_Vampire = true, pattern.Vampire_Hill = 1; }, 500, 500, 10},
      {"it steals its own part", {.steals = 3}, [](auto& pattern) { pattern.Is_Vampire = true; }, 500, 500, 30},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    Boss::strikes = row.rules;
    Begin(1000, 0);
    boss().barred = true;
    boss().Health = 500;
    boss().Damage = 1000;
    Hero().Health = kEndless;
    row.set(pattern());
    std::set<BigInteger> dealt;
    for (int i = 0; i < 40; ++i) dealt.insert(boss().Base_Attack({.Percent = 50}));
    EXPECT_GE(*dealt.begin(), row.least);
    EXPECT_LE(*dealt.rbegin(), row.most);
    EXPECT_EQ(dealt.size() > 1, row.least != row.most);
    EXPECT_EQ(boss().Health, std::min(500 + 40 * row.healed, 1000));
  }
  Boss::strikes = {};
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

TEST_F(RunTest, AReflectedAttackCostsTheHeroAPartOfTheBossesOwn) {
  Begin(kEndless, 0);
  boss().Damage = 1000;
  const auto lost = [&] {
    const BigInteger before = *Hero().Health;
    boss().GetDamage({{1, {}}}, Sword_Type::비급벽, false);
    return BigInteger(before - *Hero().Health);
  };
  EXPECT_EQ(lost(), 0);
  pattern().Skill(Boss_Buff::반사);
  EXPECT_EQ(lost(), Scaled(100, Hero().ArmorCal()));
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
  Begin(kEndless, 0, {.Max_time = 10, .loses_time = false});
  const float all = TimeLeft();
  pattern().Skill(Boss_Buff::탈진);
  EXPECT_EQ(TimeLeft(), all) << "where the run says so";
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
  boss().Show(boss().Soldier_Damage(12345, 0, Dmage_Type::기본데미지), 피해량측정기::데미지타입::용병);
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
  Tap(*PopupManager::Top(), "계속하기");
  EXPECT_EQ(PopupManager::Count(), 0u);
  Tap(*run().screen->던전나가기);
  Tap(*PopupManager::Top(), "나가기");
  EXPECT_TRUE(game.IsChangingScene());
}

}  // namespace
