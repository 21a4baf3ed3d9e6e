#include "growth/relics/relics.h"
#include "server/table_fixture.h"

namespace {

using RelicTables = TableTest;

TEST_F(RelicTables, RelicsAreOneListWithTheDebrisFirst) {
  ReadText("RelicsMaterial", R"({"Item_List": [100, 1, 600, 3, 4]})");
  EXPECT_EQ(game.Of<Relics>().CurrentPowder, 100);
  EXPECT_EQ(game.Of<Relics>().Item[1][0], 4);
  EXPECT_EQ(game.Of<Relics>().Item[0][1], 600) << "though a draw ends at 500";
  game.Of<Relics>().Item[9][2] = 30;
  const Json list = Table::Of("RelicsMaterial").Write()["Item_List"];
  ASSERT_EQ(list.size(), 31);
  EXPECT_EQ(list[30], 30);
}

TEST_F(RelicTables, AnOpenedSmelteryWithoutItsItemsStartsAnew) {
  ReadText("Relics", R"({"Smeltery_Open": [true, true], "NewSmeltery_Open": [true], "NewSmeltery_Items": []})");
  EXPECT_FALSE(game.Of<Relics>().Smeltery.Buy_List[0]);
  EXPECT_TRUE(game.Of<Relics>().NewSmeltery.Buy_List[0]);
  EXPECT_EQ(game.Of<Relics>().Smeltery.Items[14].Index, 14);
}

TEST_F(RelicTables, IndicesOutOfRangeAreRefused) {
  const std::pair<TableName, const char*> rows[]{
      {"Rune", R"({"Rune_Upgarde": [11]})"},
      {"Contents", R"({"Statue": "{\"Statue_3\": 37}"})"},
      {"RelicsMaterial", R"({"Item_List": [0, -1]})"},
      {"Corrosion", R"({"CorrosionSoulbowl_Items": [{"UnSeal_Rate": 101}]})"},
      {"Novelties", R"({"Novelties": "{\"NoveltiesDatas\": [{\"Level\": 11}]}"})"},
      {"Relics", R"({"Smeltery_Items": [{"Current_progress": "OOOOOOOOOOO"}]})"}};
  for (const auto& [table, row] : rows) EXPECT_THROW(ReadText(table, row), BadValue) << row;
}

}  // namespace
