#include "growth/mercenaries/fighter.h"

#include "battle/fixture.h"
#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "engine/objects/template.h"
#include "growth/jobs/job_skill_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_card.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "growth/mercenaries/soldier_strikes.h"
#include "modes/challenges/ladder_fixture.h"

using namespace engine;
using enum SoldierType;

namespace {

constexpr HitRules kTakesNothing{.hero = {.takes = HitRules::Takes::Nothing}};

// Keeps the mercenary's batches in place of suffering them.
struct Dummy : Monster {
  Dummy() : Monster(kTakesNothing) {}
  std::vector<Hits> batches;
  void Solider_GetDamage(Hits hits) override { batches.push_back(std::move(hits)); }
  void Death() override {}
  void Created() override { Wear(LookOfMonster(0, true)); }
};

struct DummySpawner : CreateMonster {
  void CreateUnit() override { CurrentMonster = &Create<Dummy>(); }
};

const Template kYard(Template::Kind::Scene, "MercenaryYard", [](Object& scene) {
  scene.NewChild("spawner").Add<DummySpawner>();
  BackGround::Make(scene, {}, CD_BackGround);
});

struct FighterTest : BattleTest {
  MercenaryState& state = game.Of<MercenaryState>();
  Ref<SoldierFighter> fighter;

  FighterTest() {
    stats.stat_Damage = 1'000'000'000;
    stats.stat_Critical_Rate = -100;  // less than the weapon brings
    stats.base_minimum_Damage = stats.base_maximum_Damage = 100;
    Enter("MainScene");
    Enter("MercenaryYard");
    WaitUntil([&] { return static_cast<bool>(Spawner().CurrentMonster); });
    Hero().Set_Trigger_Animation("Idle");
  }
  Dummy& dummy() { return dynamic_cast<Dummy&>(*Spawner().CurrentMonster); }

  void Bring(SoldierType soldier, int level) {
    if (fighter) fighter->object().Destroy();
    state.Soldier_Lv[IndexOf(soldier)] = level;
    fighter = &dynamic_cast<SoldierFighter&>(MakeSoldier(soldier, world.Scene(), {}));
    dummy().batches.clear();
  }
  // He does only what the test asks of him.
  void BringStill(SoldierType soldier, int level) {
    Bring(soldier, level);
    fighter->Set_Idle();
    Frames(1);
  }
  std::vector<Hits> Dealt(const std::function<void()>& deed, int frames = 14) {
    dummy().batches.clear();
    deed();
    Frames(frames);
    return dummy().batches;
  }
  Dmage_info FirstHit(int Index = 0) {
    return Dealt([&] { fighter->Attack(Index); }, 5).at(0).at(0);
  }
  Dmage_info SkillHit() {
    return Dealt([&] { fighter->Skill(); }).at(0).at(0);
  }
};

size_t Count(const std::vector<Hits>& batches) {
  size_t hits = 0;
  for (const Hits& batch : batches) hits += batch.size();
  return hits;
}
double Ratio(const Dmage_info& a, const Dmage_info& b) {
  return a.Damage.convert_to<double>() / b.Damage.convert_to<double>();
}

TEST_F(FighterTest, EachHasHisOwnHitsGaugeAndKind) {
  struct At {
    std::set<size_t> swing, skill;  // the hits that there may be
    int gauge;
  };
  const struct {
    SoldierType soldier;
    bool magic;
    At first, top;
  } rows[]{{톰, false, {{1, 2}, {0}, 14}, {{3}, {0}, 14}}, {아샤, true, {{1}, {3}, 14}, {{1}, {12}, 14}},
           {리디, false, {{2}, {1}, 36}, {{2}, {1}, 16}},  {티아, true, {{2}, {48}, 34}, {{4}, {48}, 34}},
           {데일, false, {{2}, {1}, 10}, {{2}, {1}, 10}},  {렉터, true, {{0}, {3}, 6}, {{0}, {3, 12}, 6}},
           {란제, false, {{2}, {3}, 10}, {{2}, {3}, 10}},  {린제, true, {{2}, {3}, 10}, {{2}, {3}, 10}},
           {라비, false, {{3}, {6}, 16}, {{3}, {5}, 4}},   {세라, true, {{3}, {1}, 7}, {{3}, {3}, 7}},
           {지오, false, {{1}, {0}, 0}, {{2}, {0}, 0}},    {레오, false, {{2}, {0}, 0}, {{2, 7}, {0}, 0}},
           {엘라, false, {{1}, {3}, 6}, {{1}, {3}, 6}},    {이안, false, {{1}, {5}, 6}, {{1}, {5}, 6}},
           {루크, false, {{1}, {1}, 6}, {{1, 2}, {1}, 6}}, {미카, false, {{0}, {2}, 8}, {{0}, {2}, 5}}};
  for (const auto& row : rows) {
    for (const auto& [level, at] : {std::pair{1, row.first}, {50, row.top}}) {
      SCOPED_TRACE(Format("{0} at {1}", EnumName(row.soldier), level));
      BringStill(row.soldier, level);
      EXPECT_EQ(fighter->Fire->object().IsOn(), level == 50);
      std::vector<Hits> all = Dealt([&] { fighter->Attack(0); }, 7);
      EXPECT_TRUE(at.swing.contains(Count(all))) << Count(all);
      int swings = 1;
      for (fighter->StateCheck(); fighter->SkillCount() > 0; fighter->StateCheck(), ++swings) fighter->Attack(0);
      EXPECT_EQ(fighter->animator->Get("Skill") != 0 ? swings : 0, at.gauge);
      Frames(7);
      const std::vector<Hits> skill = Dealt([&] { fighter->Skill(); }, row.soldier == 티아 ? 70 : 14);
      EXPECT_TRUE(at.skill.contains(Count(skill))) << Count(skill);
      all.insert(all.end(), skill.begin(), skill.end());
      for (const Hits& batch : all) EXPECT_EQ(batch.at(0).dmage_Type == Dmage_Type::마법데미지, row.magic);
    }
  }
}

TEST_F(FighterTest, EachStrikeIsDrawn) {
  for (const SoldierType soldier : kAllSoldiers) {
    const SoldierStrikes& strikes = StrikesOf(soldier);
    for (const SoldierStrike* strike : {&strikes.first, &strikes.second, &strikes.skill}) {
      for (const char* drawing : {strike->hit.before.picture, strike->hit.behind.picture}) {
        EXPECT_TRUE(!drawing || Picture("effects/" + std::string(drawing)).Exists()) << drawing;
      }
    }
  }
  Bring(리디, 1);
  const auto draws = [&] {
    const auto parts = fighter->object().GetAllBelow<Image>();
    return std::ranges::any_of(
        parts, [](const Image* part) { return part->Get().Name().starts_with("mercenaries/drawn_bow"); });
  };
  WaitUntil(draws, 2);
  WaitUntil([&] { return !draws(); }, 1);
}

TEST_F(FighterTest, WhoComesAfterAnArcherHoldsHisOwnWeapon) {
  Rigmar_SpriteList& rig = Rigmar_SpriteList::Make(world.Scene());
  for (const SoldierType soldier : {리디, 톰}) {
    DressAs(rig, soldier);
    rig.Hold({});
  }
  const auto parts = rig.object().GetAllBelow<Image>();
  EXPECT_TRUE(std::ranges::none_of(parts, [](const Image* part) { return part->Get().Name().contains("bow"); }));
}

TEST_F(FighterTest, TomSwingsToHisFrenzyAndEndsItWithABlow) {
  state.초월_용병정보[0] = {.Current_Step = 30, .SP_Level = {0, 0, 1}};
  Bring(톰, 50);
  WaitUntil([&] { return fighter->animator->Is("SKill30"); }, 12);
  EXPECT_TRUE(fighter->Evolution_Fire->object().IsOn());
  Wait(1);
  ASSERT_GE(dummy().batches.size(), 14);
  EXPECT_NEAR(Ratio(dummy().batches[0][0], dummy().batches[1][0]), 2, 0.001) << "the second swing is half as strong";
  EXPECT_FLOAT_EQ(fighter->animator->Get("Speed"), 5);
  EXPECT_EQ(fighter->SkillCount(), 0) << "the frenzy fills no gauge";
  WaitUntil([&] { return dummy().batches.back()[0].dmage_Type == Dmage_Type::강력한물리데미지; }, 5);
  EXPECT_FLOAT_EQ(fighter->animator->Get("Speed"), 1);

  Spawner().CurrentMonster = nullptr;
  Frames(3);
  EXPECT_TRUE(fighter->animator->Is("Run"));
}

TEST_F(FighterTest, SomeGrowWithinAFight) {
  BringStill(이안, 50);
  const Dmage_info calm = SkillHit();
  Dealt([&] {
    for (int swing = 0; swing < 40; ++swing) fighter->Attack(0);
  });
  EXPECT_FLOAT_EQ(fighter->animator->Get("Speed"), 1.58f);
  EXPECT_NEAR(Ratio(SkillHit(), calm), 3.5, 0.001);

  state.초월_용병정보[IndexOf(린제)].SP_Level = {0, 0, 3};
  BringStill(린제, 50);
  const Dmage_info first = SkillHit();
  for (int use = 2; use <= 4; ++use) EXPECT_NEAR(Ratio(SkillHit(), first), 1, 0.001);
  EXPECT_NEAR(Ratio(SkillHit(), first), 1.3, 0.001);
  EXPECT_EQ(Count(Dealt([&] { fighter->Attack(0); })), 2 + 5);

  BringStill(미카, 50);
  SkillHit();
  SkillHit();
  EXPECT_EQ(std::pair(dummy().Armor, dummy().MagicArmor), std::pair(-40.f, -10.f));
}

TEST_F(FighterTest, HitsFollowStatsStarsAndPromotion) {
  BringStill(데일, 50);
  const Dmage_info plain = FirstHit();
  state.Soldier_Damage_Level = 100;  // 445 %, raised by 25 % for his 50 levels
  EXPECT_NEAR(Ratio(FirstHit(), plain), 1 + 4.45 * 1.25, 0.001);
  state.Soldier_Damage_Level = 0;
  state.초월_용병정보[IndexOf(데일)].Current_Step = 6;
  BringStill(데일, 50);
  EXPECT_NEAR(Ratio(FirstHit(), plain), 1 + (5 * 57 + 130) / 100.0, 0.001);

  BringStill(엘라, 1);
  const Dmage_info unpromoted = FirstHit();
  game.Of<SoldierPromotion>().현재진행도 = 13;
  BringStill(엘라, 1);
  EXPECT_NEAR(Ratio(FirstHit(), unpromoted), 1, 0.001);
  EXPECT_NEAR(Ratio(FirstHit(), unpromoted), 0.1, 0.001);

  stats.bonusAttack_Damage = 5000 * 51 * 100;  // an offering of 100 %
  game.Of<PlayerInfo>().Current_Swordsmanship = Swordsmanship(100);
  BringStill(톰, 50);
  const Dmage_info promoted = FirstHit();
  game.Of<SoldierPromotion>().현재진행도 = 0;
  BringStill(톰, 50);
  EXPECT_NEAR(Ratio(promoted, FirstHit()), 2 + 12.38, 0.01);

  game.Of<SoldierPromotion>().현재진행도 = 1;
  game.Of<JobSkillState>().Job_Magic_Skill[0] = 1;
  BringStill(톰, 50);
  EXPECT_EQ(FirstHit().dmage_Type, Dmage_Type::마법데미지) << "promoted, he follows the hero's job";
  game.Of<SoldierPromotion>().현재진행도 = 0;
  BringStill(톰, 50);
  EXPECT_NE(FirstHit().dmage_Type, Dmage_Type::마법데미지);
}

using CompanionTest = LadderTest;

TEST_F(CompanionTest, FightsInAModeAndHasHisShareOnTheMeter) {
  StartInMainScene(PlayerKind::Late);
  BigInteger share;
  const Connection meter = 피해량측정기::딜미터기이벤트.Follow([&](auto who, const BigInteger& dealt) {
    if (who == 피해량측정기::데미지타입::용병) share += dealt;
  });
  GoTo("GoldDungeon");
  Wait(3);
  EXPECT_GT(share, 0);
  EXPECT_EQ(world.Find<PlayerAnimation>()->Soldier->object().name, "용병12");
}

TEST_F(CompanionTest, TomUsesHisSkillInTheChallengeCaveAndRestsWhenTheHeroFalls) {
  StartInMainScene();
  game.Of<MercenaryState>().Soldier_Lv[IndexOf(톰)] = 50;
  game.Of<MercenaryState>().Soldier_Current_Index = std::to_underlying(톰);
  Spar(kChallengeCave);
  const auto& tom = dynamic_cast<SoldierFighter&>(*hero().Soldier);
  WaitUntil([&] { return tom.SkillCount() == 13; }, 15);
  WaitUntil([&] { return tom.animator->Get("Speed") > 1; }, 3);
  hero().Health = 0;  // in the middle of the frenzy
  WaitForPopup("실패팝업");
  EXPECT_TRUE(tom.animator->Is("Idle"));
}

}  // namespace
