#include "player/stats/stat_shop.h"

#include "game_test.h"
#include "player/player_info.h"
#include "player/stats/stat_prices.h"
#include "progress/mission.h"
#include "progress/quest.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"

namespace {

class StatShopTest : public GameTest {
 protected:
  const StatShopRow& Row(std::string_view name) { return *std::ranges::find(StatShop(), name, &StatShopRow::name); }

  PlayerStat& stats = game.Of<PlayerStat>();
  PlayerInfo& player = game.Of<PlayerInfo>();
};

TEST_F(StatShopTest, StepsStopAtTheCaps) {
  const struct {
    std::string_view row;
    int level, multiplier, count;
  } rows[] = {
      {"Shop_Damage", 0, 4, 10'000},
      {"Shop_Damage", 19'995'000, 4, 5'000},
      {"Shop_Damage", 20'000'000, 4, 0},
      {"Shop_CriticalRate", 0, 4, 200},
      {"Shop_FinalSoulDamage", 125'950, 2, 50},
      {"Shop_FinalSoulDamage", 126'000, 2, 200},
      {"Shop_SoulDamage", 49'999, 2, 1},
  };
  for (const auto& row : rows) {
    stats.*Row(row.row).level = row.level;
    EXPECT_EQ(Row(row.row).PossibleCount(row.multiplier), row.count) << row.row << " " << row.level;
  }
  stats.StatDamage_Level = 4'000;
  EXPECT_EQ(Row("Shop_SoulDamage").PossibleCount(2), 200);
}

TEST_F(StatShopTest, BuysWhatCanBePaidAndIsOpen) {
  const StatShopRow& attack = Row("Shop_Damage");
  player.gold = 25;
  EXPECT_FALSE(attack.Buy(1).Run());
  player.gold = 30;
  EXPECT_TRUE(attack.Buy(1).Run());
  EXPECT_EQ(player.gold, 4);
  EXPECT_EQ(stats.damage_Level, 1);
  EXPECT_EQ(game.Of<Mission>().mission_[0].Current_progress, 1);

  const StatShopRow& health = Row("Shop_FinalHP_Up");
  player.platinum = 600'000;
  stats.Final_SoulDamage_Level = 129'999;
  EXPECT_FALSE(health.Buy(2).Run());
  stats.Final_SoulDamage_Level = 130'000;
  game.Of<Quest>().Sub_Index = 7;
  EXPECT_TRUE(health.Buy(2).Run());
  EXPECT_EQ(player.platinum, 0);
  EXPECT_EQ(game.Of<Mission>().mission_[0].Current_progress, 101);
  EXPECT_EQ(game.Of<Quest>().Sub_Quest_Count, 2);
}

TEST_F(StatShopTest, TellsWhatAPurchaseAdds) {
  EXPECT_EQ(Row("Shop_Damage").value(0, 1), "10 → " + InColor("11", engine::theme::kGreen));
  EXPECT_EQ(Row("Shop_CriticalRate").value(250, 0), "55%");
  const std::string great = Row("Shop_Damage").value(5'000'000, 1);
  EXPECT_TRUE(great.contains("+") && !great.contains("→")) << great;
}

TEST_F(StatShopTest, SoulAttackIsPaidInSoulStones) {
  stats.damage_Level = 20'000'000;
  player.SoulStone = 2'000;
  EXPECT_FALSE(Row("Shop_SoulDamage").Buy(201).Run());
  EXPECT_TRUE(Row("Shop_SoulDamage").Buy(200).Run());
  EXPECT_EQ(player.SoulStone, 0);
  EXPECT_EQ(game.Of<Mission>().mission_[5].Current_progress, 200);
}

}  // namespace
