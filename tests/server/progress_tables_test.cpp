#include <gtest/gtest.h>

#include "player/contents.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "server/data_manager.h"
#include "server/tables/table.h"
#include "store/store.h"

// What only the tables of missions, passes and the store do.
namespace {

using engine::ServerTime;

class ProgressTables : public testing::Test {
 protected:
  ProgressTables() { data.local_Time = ServerTime(2026, 12, 26, 10, 30); }

  static void Read(TableList table, const Json& row) { Table::Of(table).Read(row); }
  static void TakeOver(TableList table, const Json& older_row) { Table::Of(table).Create(&older_row); }

  DataManager data;
  GameManager game;
  Mission& mission = *game.mission;
  Store& store = *game.store;
};

TEST_F(ProgressTables, MissionsThatWereAddedLaterStartAtNothing) {
  Read(TableList::Mission, {{"Mission_List", {7, 8}}, {"AdventureRoad_Pet", {true, true, false}}});
  EXPECT_EQ(Table::Of(TableList::Mission).Write()["Mission_List"], Json({7, 8, 0, 0, 0, 0}));
  EXPECT_EQ(Table::Of(TableList::Mission).Write()["AdventureRoad_Pet"], Json({true, true, false, false, false}));
}

TEST_F(ProgressTables, AchievementsComeFromTheMissionTable) {
  EXPECT_EQ(Table::Of(TableList::Achievement).Older(), TableList::Mission);
  TakeOver(TableList::Achievement,
           {{"Achievement_Title", "12"}, {"Achievement_List", R"({"스피넬의기적":{"Count":3,"IsClear":true},
                                                             "고수들":{"Count":5,"IsClear":false},
                                                             "살짝모자른":{"Count":9,"IsClear":true}})"}});
  EXPECT_EQ(mission.Achievement_Number, AchievementType::제련입문자);
  const Json row = Table::Of(TableList::Achievement).Write();
  EXPECT_EQ(row["Achievement_Count_Datas"][0], 3);
  EXPECT_EQ(row["Achievement_Clear_Datas"][0], "O");
  EXPECT_EQ(row["Achievement_Count_Datas"][56], 5);
  EXPECT_EQ(row["Achievement_Count_Datas"][84], 0) << "the older table never held it";
  EXPECT_THROW(TakeOver(TableList::Achievement, {{"Achievement_List", "[1]"}}), BadValue);
}

TEST_F(ProgressTables, OtherPlayersWriteTheLikes) {
  Contents& contents = *game.contents;
  Read(TableList::Attendance, {{"Popularity", 31}, {"Popularity_InitDay", "2026-12-27T00:00:00Z"}});
  EXPECT_EQ(contents.Popularity, 31);
  EXPECT_FALSE(Table::Of(TableList::Attendance).Write().contains("Popularity"));
  EXPECT_EQ(contents.Popularity_InitDay, ServerTime(2027, 1, 1)) << "without a list it is emptied next month";
}

TEST_F(ProgressTables, NewPlayersAreOnTheSecondDayOfTheSupportBoard) {
  Table::Of(TableList::FastGrowth).Create();
  EXPECT_EQ(game.hearthmarkQuest->AdventureSupportAttendance_StartDate, ServerTime(2026, 12, 25));
  Read(TableList::FastGrowth, Json::object());
  EXPECT_EQ(game.hearthmarkQuest->AdventureSupportAttendance_StartDate, ServerTime(2026, 12, 26));
}

TEST_F(ProgressTables, BoughtPassesComeFromTheStoreTable) {
  const Json store_row{{"LevelPass_2", R"({"IsBuy":true,"Free_List":[true,true],"Pay_List":[true]})"},
                       {"DailyPass", R"({"Pass_Event":true,"Free_Count":[true],"Monster_Count":500})"}};
  for (const TableList table : {TableList::LevelPass123, TableList::Pass}) {
    EXPECT_EQ(Table::Of(table).Older(), TableList::Store);
    TakeOver(table, store_row);
  }
  EXPECT_TRUE(store.Levelpass[1].IsBuy);
  EXPECT_TRUE(store.Levelpass[1].Free_List[1]);
  EXPECT_EQ(store.Levelpass[1].Pay_List.size(), 40) << "every step has its flag";
  EXPECT_FALSE(store.Levelpass[0].IsBuy);
  EXPECT_EQ(store.Levelpass[0].Free_List.size(), 29);

  EXPECT_TRUE(store.Pass_Event);
  EXPECT_FALSE(store.Free_Count[0]) << "the day's claims are not taken over";
  EXPECT_EQ(store.Monster_Count, 0);
}

TEST_F(ProgressTables, StoreCountersOnceHadColumnsOfTheirOwn) {
  Read(TableList::Store, {{"CurrentGold_Count", 3}, {"AbilityChange_Count", 12}, {"CaveWisdomPass", "True"}});
  EXPECT_EQ(store.CurrentGold_Count, 1) << "its limit";
  EXPECT_EQ(store.AbilityStoneChange_Count, 12);
  EXPECT_EQ(store.InitTime, data.Now());
  EXPECT_TRUE(store.WisdomCavePass);

  Json row = Table::Of(TableList::Store).Write();
  row["AbilityChange_Count"] = 20;
  Read(TableList::Store, row);
  EXPECT_EQ(store.AbilityStoneChange_Count, 12) << "the new column holds from now on";
}

TEST_F(ProgressTables, CountersWithoutAResetTimeAreDueForTheirReset) {
  Read(TableList::Store, {{"DailyItem", R"({"CurrentGold_Count":1})"},
                          {"Weekend_Package", R"({"Weekend_Spinel":2})"},
                          {"Mysterious_Ex", R"({"Item_2":5,"LP":40})"}});
  const ServerTime due = data.local_Time->AddDays(-3);
  EXPECT_EQ(store.InitTime, due);
  EXPECT_EQ(store.Weekend_initTime, due);
  EXPECT_EQ(store.Mysterious_Exchange_initTime, due);
  EXPECT_EQ(store.Mysterious_Item[1], Reword::유물잔해);
  EXPECT_EQ(store.Mileage_InitTime, ServerTime(2026, 12, 28)) << "a block that is missing begins anew";
}

}  // namespace
