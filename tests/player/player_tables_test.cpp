#include <gtest/gtest.h>

#include "player/player_info.h"
#include "server/charts/chart.h"
#include "server/game_clock.h"
#include "server/tables/table.h"
#include "server/time_away.h"

namespace {

class PlayerTablesTest : public testing::Test {
 protected:
  GameManager game;
  PlayerInfo& player = game.Of<PlayerInfo>();
  const Table& table = Table::Of("PlayerInfo");
};

TEST_F(PlayerTablesTest, PassivesOfOldRowsAreGivenBackOnce) {
  Json passives(std::vector<int>(25, 4));
  table.Read(Json{{"swordsmanship_Level", 57}, {"Passive", passives}});
  EXPECT_EQ(player.Passive_Current_point, 57);
  EXPECT_EQ(player.Passive_Gold_Level, 0);

  player.Passive_Gold_Level = 9;
  const Json saved = table.Write();
  table.Create();
  EXPECT_EQ(player.Passive_Current_point, 0);
  table.Read(saved);
  EXPECT_EQ(player.Passive_Gold_Level, 9);
  EXPECT_EQ(player.Passive_Current_point, 57);
}

TEST_F(PlayerTablesTest, ShortPassives) {
  table.Read(Json{{"Passive", {1, 2, 3}}, {"Repayment", true}});
  EXPECT_EQ(player.Passive_Gold_Level, 3);
  EXPECT_EQ(player.Passive_4_향상된최종HP, 0);
}

TEST_F(PlayerTablesTest, CollectionsInEveryForm) {
  const auto read = [&](const Json& collect) {
    table.Read(Json{{"Collect", collect}});
    const auto& counts = player.Collections_Index;
    return std::array{counts[0], counts[1], counts[9], counts[24], counts[25], counts[41]};
  };
  EXPECT_EQ(read(std::vector<int>(50, 3)), (std::array{3, 3, 3, 3, 3, 3}));
  EXPECT_EQ(read(std::vector<int>(10, 3)), (std::array{3, 3, 3, 0, 0, 0}));
  EXPECT_EQ(read(R"({"Collections_Index_1":5,"Collections_Index_25":6})"), (std::array{5, 0, 0, 6, 0, 0}));
  EXPECT_THROW(read("five"), BadValue);
}

TEST_F(PlayerTablesTest, ElementsAreOneText) {
  table.Read(Json{{"Property", R"({"Select_Sword":7,"Fire":3000000,"Water":0,"Earth":0,"Wind":0})"}});
  EXPECT_EQ(player.SelectSword, Swordsmanship::블러디서클);
  EXPECT_EQ(player.FireExp, 3'000'000);
  EXPECT_EQ(table.Write()["Property"], R"({"Select_Sword":7,"Fire":3000000,"Water":0,"Earth":0,"Wind":0})");

  const std::pair<int, int> defaults[] = {{0, 0}, {5, 5}, {36, 1}, {70, 35}, {71, 1}};
  for (const auto& [learned, selected] : defaults) {
    table.Read(Json{{"New_SwordType", learned}});
    EXPECT_EQ(std::to_underlying(*player.SelectSword), selected) << learned;
    EXPECT_EQ(player.FireExp, 0);
  }
}

TEST_F(PlayerTablesTest, AmountsOfAnySizeSurvive) {
  const std::string gold = "1" + std::string(150, '7');
  table.Read(Json{{"gold", gold}, {"Exp", "18446744073709551615"}});
  EXPECT_EQ(player.swordsmanship_Level, 1);  // exp becomes levels only in play
  EXPECT_EQ(table.Write()["gold"], gold);
  EXPECT_EQ(table.Write()["Exp"], "18446744073709551615");
}

TEST_F(PlayerTablesTest, StatLevelsAreNeverBelowZero) {
  // Their prices are powers of the level.
  EXPECT_THROW(Table::Of("PlayerStat").Read(Json{{"FinalHPUp", -1'000}}), BadValue);
}

TEST_F(PlayerTablesTest, ValuesThatWouldBreakTheGameAreRefused) {
  LoadChartsDirectly();
  const struct {
    TableName table;
    const char* column;
    Json last_sound, first_bad;
  } cases[] = {
      {"PlayerInfo", "swordsmanship_Level", 1, 0},
      {"PlayerInfo", "gold", std::string(400, '9'), "-" + std::string(400, '9')},
      {"PlayerInfo", "Property", R"({"Wind":0})", R"({"Wind":-1})"},
      {"PlayerInfo", "Collect", R"({"Collections_Index_2":0})", R"({"Collections_Index_2":-1})"},
      {"Potential", "AwakeningLevel", 40, "41"},
      {"Potential", "StatReinforceLevels", {0, 410}, {0, 411}},
      {"Potential", "StatReinforceLevels", {0, 0}, {0, -1}},
  };
  for (const auto& [id, column, last_sound, first_bad] : cases) {
    EXPECT_NO_THROW(Table::Of(id).Read({{column, last_sound}})) << column;
    EXPECT_THROW(Table::Of(id).Read({{column, first_bad}}), BadValue) << column;
  }
}

TEST_F(PlayerTablesTest, MinutesAwayCountFromTheLastSave) {
  game.Of<GameClock>().time = engine::ServerTime(2026, 5, 4, 12);
  const std::pair<double, double> rows[] = {{2, 120}, {20, 960}, {-1, 0}};
  for (const auto& [hours, minutes] : rows) {
    table.Read(Json{{"updatedAt", Now().AddHours(-hours).ToText()}});
    EXPECT_EQ(game.Of<TimeAway>().unpaid, minutes) << hours;
  }
  game.Of<TimeAway>().unpaid = 5;
  table.Read(Json::object());
  EXPECT_EQ(game.Of<TimeAway>().unpaid, 0);
}

}  // namespace
