#include "engine/base/random.h"
#include "events/minigames/candy/candy_basket.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "server/table_fixture.h"

namespace {

using engine::ServerTime;

class MinigameTables : public TableTest {
 protected:
};

TEST_F(MinigameTables, CandyScoresOfTheFirstVersionAreDropped) {
  const Table& table = Table::Of("CandyBasket_1");
  const Json old{{"CandyBasket_Items", R"([{"ItemType":2,"Score":345}])"}, {"CandyBasket_RankingScore", 900}};
  EXPECT_TRUE(table.Read(old)) << "to be saved at once";
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_RankingScore, 0);
  EXPECT_TRUE(game.Of<CandyBasket>().CandyBasket_Initialization);
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_InitTime, ServerTime(2026, 12, 26));
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_Items[0].Score, 345);

  game.Of<CandyBasket>().CandyBasket_RankingScore = 50;
  EXPECT_FALSE(table.Read(table.Write()));
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_RankingScore, 50);
}

TEST_F(MinigameTables, TreasuresLieInStraightLinesAndApart) {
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

TEST_F(MinigameTables, NewExcavationRewardsAreCountedFromNothing) {
  game.Of<RelicExcavation>().RelicExcavationRewardChart_List = {{.Index = 0}, {.Index = 1}, {.Index = 2}};
  Table::Of("RelicExcavation").Read({{"TakeList", {R"({"Index":0,"TakeCount":4})"}}});
  const auto& taken = game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List;
  ASSERT_EQ(taken.size(), 3);
  EXPECT_EQ(taken[0].TakeCount, 4);
  EXPECT_EQ(taken[2].Index, 2);
  EXPECT_EQ(taken[2].TakeCount, 0);
}

}  // namespace
