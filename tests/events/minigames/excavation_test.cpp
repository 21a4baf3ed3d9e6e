#include "engine/base/random.h"
#include "events/minigames/excavation/digging.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/minigames/fixture.h"
#include "server/tables/table.h"

namespace {

using namespace engine;

using ExcavationTest = MinigameTest;

TEST_F(ExcavationTest, TreasuresAreDugUpUntilOnlyTheRepeatedRewardIsLeft) {
  Visit("유물 발굴", 3 * 500);
  const Treasure sword = game.Of<RelicExcavation>().RelicExcavationTreasureStatus_List[0];
  for (const int cell : sword.SpaceIndices) {
    for (int tap = 0; tap < 3; ++tap) {
      Tap(Format("cell {0}", cell + 1));
      EXPECT_EQ(ShowsPart("한 번 더"), tap == 0) << "only a covered cell asks for a second tap";
    }
  }
  EXPECT_TRUE(ShowsPart("(획득)"));
  EXPECT_FALSE(LayNewDigBoard());
  Tap("보상 보기");
  ExpectLegible();
  Kill();
  SignIn();
  EXPECT_TRUE(IsDugOut(sword));
  EXPECT_EQ(EventCoins(), 0);

  Give(100'000);
  for (int board = 0; board < 8; ++board) {
    for (int cell = 0; cell < 16; ++cell) {
      if (TreasureUnder(cell)) Dig(cell);
    }
    ASSERT_TRUE(LayNewDigBoard());
  }
  for (const DigReward& row : game.Of<RelicExcavation>().RelicExcavationRewardChart_List) {
    if (row.Space == 3) EXPECT_EQ(TakeCount(row), row.TakeMaxCount > 0 ? row.TakeMaxCount : 2) << row.Index;
  }
}

TEST_F(ExcavationTest, ANewMonthBringsTheTreasuresBack) {
  Give(0);
  game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List[0].TakeCount = 1;
  NextMonth();
  EXPECT_EQ(game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List[0].TakeCount, 0);
}

TEST_F(ExcavationTest, ItsRewardsCanBeRead) { ExpectLegiblePanels(kRelicExcavation, {"보상 보기"}); }

TEST_F(ExcavationTest, TreasuresLieInStraightLinesAndApart) {
  for (int seed = 0; seed < 200; ++seed) {
    engine::SeedChance(seed);
    Table::Of("RelicExcavation").Create();
    std::vector<int> lengths, covered;
    std::set<int> kinds;
    for (const auto& treasure : game.Of<RelicExcavation>().RelicExcavationTreasureStatus_List) {
      lengths.push_back(treasure.Space);
      kinds.insert(treasure.RelicValue);
      EXPECT_EQ(treasure.RelicValue < 3, treasure.Space == 3);
      const int steps[] = {-4, -1, 4, 1};
      for (int i = 0; i < treasure.Space; ++i) {
        const int cell = treasure.Position + i * steps[treasure.Shape];
        ASSERT_EQ(treasure.SpaceIndices.at(i), cell);
        if (treasure.Shape % 2 == 1) EXPECT_EQ(cell / 4, treasure.Position / 4) << "leaves its row";
        EXPECT_EQ(game.Of<RelicExcavation>().RelicExcavationStatus_List.at(cell).RelicValue, treasure.RelicValue);
        covered.push_back(cell);
      }
    }
    EXPECT_EQ(lengths, std::vector({3, 2, 2}));
    EXPECT_EQ(kinds.size(), 3);
    EXPECT_EQ(std::set(covered.begin(), covered.end()).size(), 7);
  }
}

TEST_F(ExcavationTest, NewExcavationRewardsAreCountedFromNothing) {
  game.Of<RelicExcavation>().RelicExcavationRewardChart_List = {{.Index = 0}, {.Index = 1}, {.Index = 2}};
  Table::Of("RelicExcavation").Read({{"TakeList", {R"({"Index":0,"TakeCount":4})"}}});
  const auto& taken = game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List;
  ASSERT_EQ(taken.size(), 3);
  EXPECT_EQ(taken[0].TakeCount, 4);
  EXPECT_EQ(taken[2].Index, 2);
  EXPECT_EQ(taken[2].TakeCount, 0);
}

}  // namespace
