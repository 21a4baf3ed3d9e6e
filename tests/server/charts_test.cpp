#include <gtest/gtest.h>

#include "battle/stage.h"
#include "growth/weapon/weapon.h"
#include "player/exp_table.h"
#include "player/player_info.h"
#include "server/charts/chart.h"

namespace {

TEST(ExpTable, GivesEachBandsValues) {
  const std::pair<int, uint64_t> values[] = {
      {1, 200},
      {2, 230},
      {3, 260},
      {0, 200},
      {40, 8400},
      {41, 8925},
      {409, 12779224},
      {999, 95924968},
      {1000, 98500000},
      {4000, 4792000000},
      {24000, 416084000000},
      {150000, 248720260065408},
      {180000, 1169431700000000},
  };
  for (const auto& [level, exp] : values) EXPECT_EQ(Exp_Table(level), exp) << level;
}

class Charts : public testing::Test {
 protected:
  Charts() { LoadChartsDirectly(); }
  GameManager game;
};

// The figures below are given to three digits.
void ExpectNear(const BigInteger& value, double expected) {
  EXPECT_NEAR(static_cast<double>(value), expected, expected * 0.005);
}

TEST_F(Charts, HoldTheBalanceOfTheMainStage) {
  const auto& monsters = game.stage->monsters;
  ASSERT_EQ(monsters.size(), 8400);
  ASSERT_EQ(game.stage->Bossmonsters.size(), 8400);
  ExpectNear(monsters[99].Gold, 1.05e11);
  ExpectNear(monsters[99].Exp, 80645);
  ExpectNear(monsters[999].Exp, 768925636);
  ExpectNear(monsters[8398].Exp, 1.007e13);
  EXPECT_EQ(monsters[4199].Gold_Type, Monster_Gold_Type::골드);
  EXPECT_EQ(monsters[4200].Gold_Type, Monster_Gold_Type::백금화);
  EXPECT_EQ(monsters[4200].Gold, 200000);

  int64_t coverstones = 0;
  for (size_t i = 0; i < monsters.size(); ++i) {
    const Stage_MonsterInfo& boss = game.stage->Bossmonsters[i];
    coverstones += boss.CoverStone;
    ASSERT_GT(monsters[i].Health, 0);
    ASSERT_GT(monsters[i].Gold, 0);
    ASSERT_GT(monsters[i].Exp, 0);
    if (i > 0) ASSERT_GE(boss.Health, game.stage->Bossmonsters[i - 1].Health);
  }
  EXPECT_LT(coverstones, std::numeric_limits<int>::max());

  const auto& techniques = game.playerInfo->sword_Structs;
  ASSERT_EQ(techniques.size(), 825);
  EXPECT_EQ(techniques[200].Level, 7801);
  ExpectNear(techniques[200].Percent, 1.43e15);
  for (const Sword_Struct& step : techniques) ASSERT_GE(step.Interval, 1);

  const auto& weapons = game.weapon->weaponinfo_list;
  ASSERT_EQ(weapons.size(), 430);
  ExpectNear(weapons[50].attack, 1.01e16);
  for (size_t tier = 1; tier < weapons.size(); ++tier) {
    const WeaponInfo& before = weapons[tier - 1];
    ASSERT_GT(weapons[tier].attack, before.attack + 50 * before.attack_increment)
        << "a promotion weakens tier " << tier;
  }

  const auto& jobs = game.playerInfo->jobInfos;
  ASSERT_EQ(jobs.size(), 137);
  for (size_t job = 1; job < jobs.size(); ++job) {
    ASSERT_GT(jobs[job].Damage, jobs[job - 1].Damage) << job;
    ASSERT_GT(jobs[job].HP, jobs[job - 1].HP) << job;
  }
}

}  // namespace
