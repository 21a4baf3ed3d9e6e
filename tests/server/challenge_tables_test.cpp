/*
 * Reads hand-written rows into the game's tables and compares the state they leave behind. A row
 * goes in through Table::Of and Read, which is given no game, yet its values turn up in the
 * fixture's one. The fixture is built anew for each test, so nothing carries over between them.
 * Values that are out of range, absent or written as strings are mixed in to show how they are
 * settled.
 */
#include <gtest/gtest.h>

#include "battle/stage/stage.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/pve_class.h"
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

class ChallengeTables : public testing::Test {
 protected:
  ChallengeTables() {
    data.local_Time = engine::ServerTime(2026, 12, 26, 10, 30);
    // Three floors here and fifteen passes below set the lengths that the lists in later tests are
    // fitted to.
    game.challengeStage->TestTowerMonsters = {{.Level = 1}, {.Level = 3}, {.Level = 2}};
    game.contents->WisdomPassData_List.resize(15);
  }
  DataManager data;
  GameManager game;
};

TEST_F(ChallengeTables, TheStageBeingFoughtIsOneThatWasReached) {
  const Table& table = Table::Of(TableList::Stage);
  // The choice is held between 1 and the stage reached: 30 stays, 41 drops to 40, 0 rises to 1.
  for (const auto& [selected, expected] : {std::pair{Json(30), 30}, {Json(41), 40}, {Json(0), 1}}) {
    table.Read({{"current_Stage", 40}, {"select_Stage", selected}});
    EXPECT_EQ(game.stage->Select_Stage, expected);
  }
  table.Read({{"current_Stage", 40}});
  EXPECT_EQ(game.stage->Select_Stage, 40);
  // Assigning 0 leaves 40 standing, so current_Stage is no plain number and refuses at least this
  // value.
  game.stage->current_Stage = 0;
  EXPECT_EQ(game.stage->current_Stage, 40);
}

TEST_F(ChallengeTables, TheTowerIsResetOnce) {
  const ChallengeStage& stage = *game.challengeStage;
  const Table& table = Table::Of(TableList::ChallengeStage);
  table.Create();
  Json row = table.Write();
  row["TestTower_Floor_10"] = 120000;
  EXPECT_FALSE(table.Read(row));  // not for a new player
  EXPECT_EQ(stage.TestTower_BestFloor, 120000);

  // A mark of 0 makes Read clear the best floor and return true. The row written afterwards
  // carries the new mark, so reading it back resets nothing.
  row["TestTower_Init"] = 0;
  EXPECT_TRUE(table.Read(row));
  EXPECT_EQ(stage.TestTower_BestFloor, 0);
  EXPECT_FALSE(table.Read(table.Write()));
}

TEST_F(ChallengeTables, ListsFollowTheChartsLengths) {
  // A short list is filled up with zeros and a long one loses its tail, each ending at three
  // entries.
  Table::Of(TableList::ChallengeStage).Read({{"TestTower_ClearFloors", {4}}});
  EXPECT_EQ(game.challengeStage->TestTower_ClearFloors, (std::vector{4, 0, 0}));
  Table::Of(TableList::ChallengeStage).Read({{"TestTower_ClearFloors", {4, 3, 2, 1}}});
  EXPECT_EQ(game.challengeStage->TestTower_ClearFloors, (std::vector{4, 3, 2}));

  Table::Of(TableList::WisdomCave).Read({{"Init_Ver", 1}, {"PassFreeTake", std::vector<bool>(10, true)}});
  EXPECT_EQ(game.contents->WisdomPassTake_Free_List.size(), 15);
  EXPECT_EQ(std::ranges::count(game.contents->WisdomPassTake_Free_List, true), 10);
}

TEST_F(ChallengeTables, TheWisdomCavesSeasonBeginsOnce) {
  // An old Init_Ver discards the score of 500 and the reward already taken, and sets the rank
  // count to its maximum.
  Table::Of(TableList::WisdomCave)
      .Read({{"Init_Ver", 0}, {"Total_Score", "500"}, {"Rank_Count", 0}, {"PassPayTake", {true}}});
  const Contents& contents = *game.contents;
  EXPECT_EQ(contents.Wisdom_Init_Ver, 1);
  EXPECT_EQ(contents.Wisdom_total_Score, 0);
  EXPECT_EQ(contents.Wisdom_Rank_Count, contents.Wisdom_Max_Rank_Count);
  EXPECT_EQ(std::ranges::count(contents.WisdomPassTake_Pay_List, true), 0);
}

TEST_F(ChallengeTables, OpponentsReadTheArenasArts) {
  // Each option adds its kind and level in turn. The second and fourth are absent and give 0|0,
  // and numbers held as strings read like plain ones.
  Table::Of(TableList::PVE)
      .Read({{"First_Option", {{"kind", 3}, {"Level", 12}}}, {"Third_Option", {{"kind", "7"}, {"Level", "4"}}}});
  EXPECT_EQ(game.pVEClass->ExtraInfo, "3|12|0|0|7|4|0|0");
}

}  // namespace
