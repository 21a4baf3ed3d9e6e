#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "events/event.h"
#include "events/mini_game.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

// What only the tables of the events and their small games do.
namespace {

using engine::ServerTime;

class EventTables : public testing::Test {
 protected:
  EventTables() { data.local_Time = ServerTime(2026, 12, 26, 10, 30); }

  DataManager data;
  GameManager game;
  Event& event = *game.event_;
  MiniGame& mini_game = *game.miniGame;
};

TEST_F(EventTables, ListsOfOtherLengthsAreRead) {
  struct Case {
    size_t stored, read;
  };
  for (const auto& [stored, read] : {Case{60, 90}, Case{95, 95}}) {
    Table::Of(TableList::Event_28).Read({{"Pass_Free", std::vector<std::string>(stored, "O")}});
    EXPECT_EQ(event.Eventpass_free_List.size(), read);
    EXPECT_EQ(std::ranges::count(event.Eventpass_free_List, true), stored);
  }
  std::vector<int> sold(30);
  std::iota(sold.begin(), sold.end(), 0);
  Table::Of(TableList::Event_28).Read({{"Exchange", sold}, {"store", R"({"PK_2":true,"SM2":4})"}});
  EXPECT_EQ(event.Event_ExChange_TestTower_Medal, 1);
  EXPECT_EQ(event.Event_ExChange_RollTicket, 26);
  EXPECT_TRUE(event.Event_Package[1]);
  EXPECT_EQ(event.Event_SummerSale[1], 4);
}

TEST_F(EventTables, CandyScoresOfTheFirstVersionAreDropped) {
  const Table& table = Table::Of(TableList::CandyBasket_1);
  const Json old{{"CandyBasket_Items", R"([{"ItemType":2,"Score":345}])"}, {"CandyBasket_RankingScore", 900}};
  EXPECT_TRUE(table.Read(old)) << "to be saved at once";
  EXPECT_EQ(mini_game.CandyBasket_RankingScore, 0);
  EXPECT_TRUE(mini_game.CandyBasket_Initialization);
  EXPECT_EQ(mini_game.CandyBasket_InitTime, ServerTime(2026, 12, 26));
  EXPECT_EQ(mini_game.CandyBasket_Items[0].Score, 345);

  mini_game.CandyBasket_RankingScore = 50;
  EXPECT_FALSE(table.Read(table.Write()));
  EXPECT_EQ(mini_game.CandyBasket_RankingScore, 50);
}

TEST_F(EventTables, TreasuresLieInStraightLinesAndApart) {
  for (int seed = 0; seed < 200; ++seed) {
    engine::Chance().Seed(seed);
    Table::Of(TableList::RelicExcavation).Create();
    std::vector<int> lengths, covered;
    std::set<int> kinds;
    for (const auto& treasure : mini_game.RelicExcavationTreasureStatus_List) {
      lengths.push_back(treasure.Space);
      kinds.insert(treasure.RelicValue);
      EXPECT_EQ(treasure.RelicValue < 3, treasure.Space == 3);
      const int steps[] = {-4, -1, 4, 1};
      for (int i = 0; i < treasure.Space; ++i) {
        const int cell = treasure.Position + i * steps[treasure.Shape];
        ASSERT_EQ(treasure.SpaceIndices.at(i), cell);
        if (treasure.Shape % 2 == 1) EXPECT_EQ(cell / 4, treasure.Position / 4) << "leaves its row";
        EXPECT_EQ(mini_game.RelicExcavationStatus_List.at(cell).RelicValue, treasure.RelicValue);
        covered.push_back(cell);
      }
    }
    EXPECT_EQ(lengths, std::vector({3, 2, 2}));
    EXPECT_EQ(kinds.size(), 3);
    EXPECT_EQ(std::set(covered.begin(), covered.end()).size(), 7);
  }
}

TEST_F(EventTables, NewExcavationRewardsAreCountedFromNothing) {
  mini_game.RelicExcavationRewardChart_List = {{.Index = 0}, {.Index = 1}, {.Index = 2}};
  Table::Of(TableList::RelicExcavation).Read({{"TakeList", {R"({"Index":0,"TakeCount":4})"}}});
  const auto& taken = mini_game.RelicExcavationTreasureGainStatus_List;
  ASSERT_EQ(taken.size(), 3);
  EXPECT_EQ(taken[0].TakeCount, 4);
  EXPECT_EQ(taken[2].Index, 2);
  EXPECT_EQ(taken[2].TakeCount, 0);
}

TEST_F(EventTables, MissionsOfTheStepAreCounted) {
  using Type = MiniGame::미션어드벤처_Type;
  mini_game.미션어드벤처_데이터차트리스트 = {{.Mission = {Type::스테이지, Type::수련장, Type::스테이지}}};
  mini_game.미션_어드벤처_카운팅(Type::스테이지, 2);
  mini_game.미션_어드벤처_카운팅(Type::접속시간달성하기, 60);
  EXPECT_EQ(mini_game.MissionAdvanture_CurrentCount, (std::array{2, 0, 2, 0, 0, 0, 0, 60, 60}));
  mini_game.현재단계 = 1;  // all steps are claimed
  mini_game.미션_어드벤처_카운팅(Type::스테이지, 2);
  EXPECT_EQ(mini_game.MissionAdvanture_CurrentCount[0], 2);
}

}  // namespace
