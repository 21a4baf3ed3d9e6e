#include "player/costume/costume.h"
#include "server/game_clock.h"
#include "server/table_fixture.h"
#include "store/store.h"

namespace {

using engine::ServerTime;

class StoreTables : public TableTest {
 protected:
  Store& store = game.Of<Store>();
};

TEST_F(StoreTables, StoreCountersOnceHadColumnsOfTheirOwn) {
  Read("Store", {{"CurrentGold_Count", 3}, {"AbilityChange_Count", 12}, {"CaveWisdomPass", "True"}});
  EXPECT_EQ(store.CurrentGold_Count, 1) << "its limit";
  EXPECT_EQ(store.AbilityStoneChange_Count, 12);
  EXPECT_EQ(store.InitTime, Now());
  EXPECT_TRUE(store.WisdomCavePass);

  Json row = Table::Of("Store").Write();
  row["AbilityChange_Count"] = 20;
  Read("Store", row);
  EXPECT_EQ(store.AbilityStoneChange_Count, 12) << "the new column holds from now on";
}

TEST_F(StoreTables, CountersWithoutAResetTimeAreDueForTheirReset) {
  Read("Store", {{"DailyItem", R"({"CurrentGold_Count":1})"},
                 {"Weekend_Package", R"({"Weekend_Spinel":2})"},
                 {"Mysterious_Ex", R"({"Item_2":5,"LP":40})"}});
  const ServerTime due = Now().AddDays(-3);
  EXPECT_EQ(store.InitTime, due);
  EXPECT_EQ(store.Weekend_initTime, due);
  EXPECT_EQ(store.Mysterious_Exchange_initTime, due);
  EXPECT_EQ(store.Mysterious_Item[1], Reword::유물잔해);
  EXPECT_EQ(store.Mileage_InitTime, ServerTime(2026, 12, 28)) << "a block that is missing begins anew";
}

TEST_F(StoreTables, CostumePartsInTheirOldFormAreSavedAgain) {
  using enum Costume_Parts_Type;
  EXPECT_TRUE(ReadText("Costume", R"({"Hair": [true, false, true], "ChatWindow": []})"));
  EXPECT_TRUE(game.Of<Costume>().Of(머리).items[2].Is_Buy);
  EXPECT_FALSE(game.Of<Costume>().Of(머리).items[1].Is_Buy);
  EXPECT_TRUE(game.Of<Costume>().Of(채팅창).items[0].Is_Buy);
  EXPECT_TRUE(game.Of<Costume>().Of(얼굴).items[0].Is_Buy) << "the first part belongs to everyone";
  EXPECT_FALSE(ReadText("Costume", R"({"Hair": ["X", "o"], "ChatWindow": ["X", "X"]})"));
  EXPECT_FALSE(game.Of<Costume>().Of(머리).items[0].Is_Buy);
  EXPECT_TRUE(game.Of<Costume>().Of(머리).items[1].Is_Buy);
  EXPECT_FALSE(game.Of<Costume>().Of(채팅창).items[0].Is_Buy);
}

TEST_F(StoreTables, IndicesOutOfRangeAreRefused) {
  EXPECT_THROW(ReadText("Costume", R"({"Current_Coustume": "{\"Hair_Num\":500}"})"), BadValue);
}

}  // namespace
