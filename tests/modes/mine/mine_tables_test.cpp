#include "modes/mine/crystal_pave.h"
#include "modes/mine/mine_state.h"
#include "server/game_clock.h"
#include "server/table_fixture.h"

namespace {

using MineTables = TableTest;

TEST_F(MineTables, ListsAreFilledUpToTheirLength) {
  const std::string slot = R"({"MineralType":"1","Count":2,"Is_Proceed":"True","EndTime":"2026-12-24T01:00:00Z"})";
  for (const auto& [stored, loaded] : {std::pair{4, 6}, {7, 7}}) {
    Json slots = Json::array();
    for (int i = 0; i < stored; ++i) slots.push_back(Json::parse(slot));
    Table::Of("MineDevelop").Read(Json{{"Mineral", slots}});
    ASSERT_EQ(game.Of<MineState>().Mine_Mineral_List.size(), loaded);
    EXPECT_EQ(game.Of<MineState>().Mine_Mineral_List[0].EndTime, engine::ServerTime(2026, 12, 24, 10));
  }
  ReadText("MineDevelop", R"({"Mineral": []})");
  EXPECT_EQ(game.Of<MineState>().Mine_Mineral_List[5].EndTime, Now());
}

TEST_F(MineTables, TheOldMineBecomesTheNewOne) {
  const Table& table = Table::Of("MineDevelop");
  EXPECT_EQ(table.Older(), "Mine");
  const Json older = Json::parse(R"({"Processed_crystal": "12", "Mineral": [{"MineralType": 3, "Count": 7}]})");
  table.Create(&older);
  EXPECT_EQ(game.Of<MineState>().Processed_crystal, 12);
  EXPECT_EQ(game.Of<MineState>().Mine_Mineral_List[0].MineralType, MineralType::커버스톤광산);
}

TEST_F(MineTables, StonesAreStoredUnderShortKeys) {
  Table::Of("CrystalPave").Read(Json{{"Levels", R"({"Faded": 4, "TenderLv": 51})"}});
  EXPECT_EQ(game.Of<CrystalPave>().Crystals[1], 4);
  EXPECT_EQ(game.Of<CrystalPave>().StoneLevels[3], 51);
}

TEST_F(MineTables, IndicesOutOfRangeAreRefused) {
  EXPECT_THROW(ReadText("MineDevelop", R"({"Mineral": [{"Count": 8}]})"), BadValue);
}

}  // namespace
