#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "progress/passes.h"
#include "server/charts/chart.h"
#include "server/table_fixture.h"

namespace {

using engine::ServerTime;

class ProgressTables : public TableTest {
 protected:
  Mission& mission = game.Of<Mission>();
  Passes& passes = game.Of<Passes>();
};

TEST_F(ProgressTables, MissionsThatWereAddedLaterStartAtNothing) {
  Read("Mission", {{"Mission_List", {7, 8}}, {"AdventureRoad_Pet", {true, true, false}}});
  EXPECT_EQ(Table::Of("Mission").Write()["Mission_List"], Json({7, 8, 0, 0, 0, 0}));
  EXPECT_EQ(Table::Of("Mission").Write()["AdventureRoad_Pet"], Json({true, true, false, false, false}));
}

TEST_F(ProgressTables, AchievementsComeFromTheMissionTable) {
  EXPECT_EQ(Table::Of("Achievement").Older(), "Mission");
  TakeOver("Achievement",
           {{"Achievement_Title", "12"}, {"Achievement_List", R"({"스피넬의기적":{"Count":3,"IsClear":true},
                                                             "고수들":{"Count":5,"IsClear":false},
                                                             "살짝모자른":{"Count":9,"IsClear":true}})"}});
  EXPECT_EQ(mission.Achievement_Number, AchievementType::제련입문자);
  const Json row = Table::Of("Achievement").Write();
  EXPECT_EQ(row["Achievement_Count_Datas"][0], 3);
  EXPECT_EQ(row["Achievement_Clear_Datas"][0], "O");
  EXPECT_EQ(row["Achievement_Count_Datas"][56], 5);
  EXPECT_EQ(row["Achievement_Count_Datas"][84], 0) << "the older table never held it";
  EXPECT_THROW(TakeOver("Achievement", {{"Achievement_List", "[1]"}}), BadValue);
}

TEST_F(ProgressTables, NewPlayersAreOnTheSecondDayOfTheSupportBoard) {
  Table::Of("FastGrowth").Create();
  EXPECT_EQ(game.Of<HearthmarkQuest>().AdventureSupportAttendance_StartDate, ServerTime(2026, 12, 25));
  Read("FastGrowth", Json::object());
  EXPECT_EQ(game.Of<HearthmarkQuest>().AdventureSupportAttendance_StartDate, ServerTime(2026, 12, 26));
}

TEST_F(ProgressTables, BoughtPassesComeFromTheStoreTable) {
  const Json store_row{{"LevelPass_2", R"({"IsBuy":true,"Free_List":[true,true],"Pay_List":[true]})"},
                       {"DailyPass", R"({"Pass_Event":true,"Free_Count":[true],"Monster_Count":500})"}};
  for (const TableName table : {"LevelPass123", "Pass"}) {
    EXPECT_EQ(Table::Of(table).Older(), "Store");
    TakeOver(table, store_row);
  }
  EXPECT_TRUE(passes.Levelpass[1].IsBuy);
  EXPECT_TRUE(passes.Levelpass[1].Free_List[1]);
  EXPECT_EQ(passes.Levelpass[1].Pay_List.size(), 40) << "every step has its flag";
  EXPECT_FALSE(passes.Levelpass[0].IsBuy);
  EXPECT_EQ(passes.Levelpass[0].Free_List.size(), 29);

  EXPECT_TRUE(passes.Pass_Event);
  EXPECT_FALSE(passes.Free_Count[0]) << "the day's claims are not taken over";
  EXPECT_EQ(passes.Monster_Count, 0);
}

TEST_F(ProgressTables, ChartsCountTheGuidesQuestsThatEventsFeed) {
  LoadChartsDirectly();
  EXPECT_EQ(game.Of<HearthmarkQuest>().AdventureGuide_QuestDatas.size(), 56);
  EXPECT_EQ(game.Of<HearthmarkQuest>().AdventureGuide_ActiveTypeQuests.size(), 17);
}

}  // namespace
