#include "battle/fixture.h"
#include "battle/run/contents_manager.h"

namespace {

using enum Dmage_Type;
using Takes = HitRules::Takes;
using 데미지타입 = 피해량측정기::데미지타입;

std::vector<double> TenAndTwenty(const Monster&, bool by_hero) {
  return by_hero ? std::vector{10.0, 20.0} : std::vector{50.0};
}

struct Target : Monster {
  using Monster::Monster;
  int deaths = 0, survived = 0;
  bool barred = false;
  void Death() override { ++deaths; }
  bool StopsHits(bool) override { return barred; }
  void AfterHits() override { ++survived; }
};

struct HitsTest : BattleTest {
  Target& Make(const HitRules& rules, int health = 10000) {
    Target& target = world.Scene().NewChild().Add<Target>(rules);
    target.MaxHealth = health;
    target.Health = health;
    return target;
  }
  static Hits Of(std::initializer_list<int> damages) {
    Hits hits;
    for (const int damage : damages) hits.push_back({damage, 기본데미지});
    return hits;
  }
};

TEST_F(HitsTest, ATargetTakesHitsByItsRules) {
  const HitRules together{.hero = {.takes = Takes::Together, .raises = TenAndTwenty, .pause = HitRules::Pause::Frame}};
  const HitRules at_once{.hero = {.takes = Takes::Together, .pause = HitRules::Pause::None}};
  const HitRules each{.hero = {.takes = Takes::EachHit},
                      .mercenary = {.takes = Takes::EachHit, .raises = TenAndTwenty}};
  const HitRules no_mercenary{.hero = {.takes = Takes::EachHit}, .mercenary = {.takes = Takes::Nothing}};
  const HitRules dodges{.hero = {.takes = Takes::EachHit, .dodges = true}};
  const struct {
    const char* name;
    const HitRules& rules;
    bool by_hero;
    std::vector<int> lost;  // after each frame
  } rows[]{{"one sum, a frame after the first and then after every two", together, true, {0, 0, 396}},
           {"all at once", at_once, true, {300, 300, 300}},
           {"as they come, two at a time", each, true, {100, 300, 300}},
           {"the mercenary's, one by one", each, false, {150, 300, 450}},
           {"a teacher who ignores mercenaries", no_mercenary, false, {0, 0, 0}},
           {"a dodged list is gone", dodges, true, {0, 0, 0}}};
  for (const auto& row : rows) {
    Target& target = Make(row.rules);
    if (&row.rules == &dodges) target.Evasionrate = 1e9f;
    if (row.by_hero) {
      target.GetDamage(Of({100, 100, 100}), Sword_Type::비급벽, false);
    } else {
      target.Solider_GetDamage(Of({100, 100, 100}));
    }
    for (const int lost : row.lost) {
      EXPECT_EQ(10000 - target.Health, lost) << row.name;
      Frames(1);
    }
    EXPECT_EQ(target.survived, row.lost.back() > 0) << row.name;
  }
  Target& fallen = Make(each, 150);
  fallen.GetDamage(Of({100, 100}), Sword_Type::비급벽, false);
  Frames(3);
  EXPECT_EQ(fallen.survived, 0);
  Target& barred = Make(each);
  barred.barred = true;
  barred.GetDamage(Of({100}), Sword_Type::비급벽, false);
  EXPECT_EQ(barred.Health, 10000);
}

TEST_F(HitsTest, ArmorTakesItsPartAndTheMeterHearsTheRest) {
  const HitRules rules{.hero = {.takes = Takes::EachHit}, .mercenary = {.takes = Takes::EachHit}};
  std::map<데미지타입, BigInteger> meter;
  const auto follower =
      피해량측정기::딜미터기이벤트.Follow([&](데미지타입 by, const BigInteger& dealt) { meter[by] += dealt; });
  const std::pair<float, int> rows[]{{0, 1000}, {100, 500}, {-100, 1500}, {25, 800}};
  for (const auto& [armor, dealt] : rows) {
    Target& target = Make(rules);
    target.Armor = armor;
    meter.clear();
    EXPECT_EQ(target.Show(target.PhysicalDamage(1000, 0, 기본데미지), 데미지타입::모험가), dealt);
    EXPECT_EQ(target.Show(target.PhysicalDamage(1000, 0, 기본데미지), 데미지타입::도우미), dealt);
    EXPECT_EQ(target.Show(target.Soldier_Damage(1000, 0, 치명타데미지), 데미지타입::용병), dealt);
    EXPECT_EQ(target.Show(target.Soldier_Damage(1000, 0, 숙련된보너스데미지), 데미지타입::용병), 0);
    EXPECT_EQ(meter, (std::map<데미지타입, BigInteger>{
                         {데미지타입::모험가, dealt}, {데미지타입::용병, dealt}, {데미지타입::도우미, dealt}}));
  }
}

TEST_F(HitsTest, HealthEndsOnceAndKeepsItsQuarters) {
  const HitRules rules;
  Target& target = Make(rules, 100);
  const std::pair<float, int> quarters[]{{1, 1}, {0.76f, 1}, {0.75f, 2}, {0.5f, 3}, {0.25f, 4}, {0, 4}};
  for (const auto& [share, step] : quarters) {
    target.Set_Step(share);
    EXPECT_EQ(target.Step, step) << share;
  }
  target.Health = 150;
  EXPECT_EQ(target.Health, 100);
  target.Health = 0;
  EXPECT_EQ(target.Health, 100);
  target.Health = -5;
  EXPECT_EQ(target.Health, -5);
  EXPECT_EQ(target.deaths, 1);
}

TEST_F(HitsTest, MagicFollowsOnlyWhereItIsLearned) {
  Target& target = Make({});
  const auto magic = [&] { return target.Show(target.Magic_BonusAttack_Damage(10000), 데미지타입::모험가); };
  const BigInteger plain = magic();
  EXPECT_GT(plain, 0);
  stats.jobSKill_Magic_2_13_Magic_TripleAttack_Dmg = 50;  // nothing without the first skill
  EXPECT_EQ(magic(), plain);
  stats.jobSKill_Magic_1_6_Magic_tripleAttack_Dmg = 50;
  EXPECT_EQ(magic(), 2 * plain);
  stats.jobSKill_Magic_1_5_Magic_doubleAttack_Dmg = 100;
  EXPECT_EQ(magic(), 3 * plain);
}

struct TestRun : ContentsManager {
  std::string course;
  void Success_Event() override { course += "won "; }
  void Fail_Event() override { course += "lost "; }
};

TEST_F(HitsTest, ARunEndsOnceByTheFirstEnd) {
  TestRun& run = world.Scene().NewChild().Add<TestRun>();
  PlayerAnimation& hero = Create_Character();
  hero.MaxHealth = 100;
  Frames(1);
  world.SetTimeScale(1.5);
  hero.Health = 0;
  EXPECT_EQ(run.course, "");  // at 0 he still stands
  hero.Health = -1;
  EXPECT_EQ(run.course, "lost ");
  EXPECT_EQ(hero.Health, 0);
  EXPECT_EQ(world.TimeScale(), 1);
  run.Player_Stage_ = Player_Stage::Win;
  EXPECT_EQ(run.Player_Stage_, Player_Stage::Death);
  EXPECT_EQ(run.course, "lost ");
}

TEST_F(HitsTest, AnAttackFrameIsAHitAndPerhapsABonus) {
  PlayerAnimation& hero = Create_Character();
  const auto roll = [&] {
    Hits hits;
    hero.SumDamage_Add(hits, 100);
    EXPECT_EQ(hits.size(), 2u);
    return std::pair(hits[0].dmage_Type, hits[1]);
  };
  stats.stat_Critical_Rate = 100;
  EXPECT_EQ(roll().first, 치명타데미지);
  EXPECT_EQ(roll().second.Damage, 0);
  stats.jobSKill_Physical_1_3_Skilled_Critical_Rate = 100;
  EXPECT_EQ(roll().first, 숙련된치명타데미지);
  stats.jobSKill_Physical_Awakened_Critical_Rate = 100;
  EXPECT_EQ(roll().first, 각성된치명타데미지);
  stats.bonusAttack_Percent = 101;
  stats.bonusAttack_Damage = 100;
  EXPECT_EQ(roll().second.dmage_Type, 보너스데미지);
  EXPECT_GT(roll().second.Damage, 0);
}

}  // namespace
