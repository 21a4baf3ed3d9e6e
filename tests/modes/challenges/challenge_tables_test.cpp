#include "modes/arena/pve_class.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/wisdom/wisdom_cave_state.h"
#include "server/charts/chart.h"
#include "server/table_fixture.h"

namespace {

class ChallengeTables : public TableTest {
 protected:
  ChallengeTables() {
    game.Of<ChallengeStage>().TestTowerMonsters.assign(30, {.Level = 3, .Floor = 10});
    game.Of<WisdomCaveState>().WisdomPassData_List.resize(15);
  }
};

TEST_F(ChallengeTables, TheTowerIsResetOnce) {
  const ChallengeStage& stage = game.Of<ChallengeStage>();
  const Table& table = Table::Of("ChallengeStage");
  table.Create();
  Json row = table.Write();
  row["TestTower_Floor_10"] = 120000;
  EXPECT_FALSE(table.Read(row));  // not for a new player
  EXPECT_EQ(stage.TestTower_BestFloor, 120000);

  row["TestTower_Init"] = 0;
  EXPECT_TRUE(table.Read(row));
  EXPECT_EQ(stage.TestTower_BestFloor, 0);
  EXPECT_FALSE(table.Read(table.Write()));
}

TEST_F(ChallengeTables, ListsFollowTheChartsLengths) {
  Table::Of("ChallengeStage").Read({{"TestTower_ClearFloors", {4}}});
  EXPECT_EQ(game.Of<ChallengeStage>().TestTower_ClearFloors, (std::vector{4, 0, 0}));
  Table::Of("ChallengeStage").Read({{"TestTower_ClearFloors", {4, 3, 2, 1}}});
  EXPECT_EQ(game.Of<ChallengeStage>().TestTower_ClearFloors, (std::vector{4, 3, 2}));
  // A hostile server's chart.
  game.Of<ChallengeStage>().TestTowerMonsters[5].Level = std::numeric_limits<int>::max();
  Table::Of("ChallengeStage").Read({{"TestTower_ClearFloors", {4}}});
  EXPECT_EQ(game.Of<ChallengeStage>().TestTower_ClearFloors.size(), 30);

  Table::Of("WisdomCave").Read({{"Init_Ver", 1}, {"PassFreeTake", std::vector<bool>(10, true)}});
  EXPECT_EQ(game.Of<WisdomCaveState>().WisdomPassTake_Free_List.size(), 15);
  EXPECT_EQ(std::ranges::count(game.Of<WisdomCaveState>().WisdomPassTake_Free_List, true), 10);
}

TEST_F(ChallengeTables, TheWisdomCavesSeasonBeginsOnce) {
  Table::Of("WisdomCave").Read({{"Init_Ver", 0}, {"Total_Score", "500"}, {"Rank_Count", 0}, {"PassPayTake", {true}}});
  const WisdomCaveState& state = game.Of<WisdomCaveState>();
  EXPECT_EQ(state.Wisdom_Init_Ver, 1);
  EXPECT_EQ(state.Wisdom_total_Score, 0);
  EXPECT_EQ(state.Wisdom_Rank_Count, state.Wisdom_Max_Rank_Count);
  EXPECT_EQ(std::ranges::count(state.WisdomPassTake_Pay_List, true), 0);
}

TEST_F(ChallengeTables, OpponentsReadTheArenasArts) {
  Table::Of("PVE").Read(
      {{"First_Option", {{"kind", 3}, {"Level", 12}}}, {"Third_Option", {{"kind", "7"}, {"Level", "4"}}}});
  EXPECT_EQ(game.Of<PVEClass>().ExtraInfo, "3|12|0|0|7|4|0|0");
}

TEST_F(ChallengeTables, ChartsGiveEveryTenCaveFloorsABossAndEachFloorItsPatterns) {
  LoadChartsDirectly();
  const auto pair = [&](int floor) {
    const auto& buffs = game.Of<ChallengeStage>().chanllengeMonsters[floor].Boss_Buffs;
    return std::pair(static_cast<int>(buffs.at(0)), static_cast<int>(buffs.at(1)));
  };
  EXPECT_EQ(pair(0), std::pair(0, 1));
  EXPECT_EQ(pair(13), std::pair(0, 14));
  EXPECT_EQ(pair(14), std::pair(1, 0));
  EXPECT_EQ(pair(15), std::pair(1, 2));
  EXPECT_EQ(pair(209), std::pair(14, 13));
  EXPECT_EQ(pair(210), std::pair(0, 1));
  EXPECT_EQ(game.Of<ChallengeStage>().chanllengeMonsters[19].Boss_Obj, 1);
}

}  // namespace
