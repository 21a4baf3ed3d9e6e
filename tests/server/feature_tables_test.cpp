#include <gtest/gtest.h>

#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/relics/relics.h"
#include "growth/weapon/weapon.h"
#include "guild/guild_battle.h"
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"
#include "store/costume.h"

namespace {

class FeatureTables : public testing::Test {
 protected:
  FeatureTables() { data.local_Time = engine::ServerTime(2026, 12, 24, 15); }
  static bool Read(TableList table, const char* row) { return Table::Of(table).Read(Json::parse(row)); }

  GameManager game;
  DataManager data;
};

TEST_F(FeatureTables, ListsAreFilledUpToTheirLength) {
  Read(TableList::Arcana, R"({"Upgrade": [1, 2], "TarotStar": []})");
  EXPECT_EQ(game.arcana->Card_Uprade, (std::array<int, Arcana::kCards>{1, 2}));

  Read(TableList::Artifact, R"({"Earth": "{\"Open\":[\"O\",\"x\",\"o\"],\"Upgrade\":[4,5,6],\"Counting\":[7,8,9]}"})");
  const Artifact::AllArtifact& earth = game.artifact->Of(아티펙트::Kinds::대지);
  EXPECT_EQ(earth.Open, (std::array<bool, Artifact::MaxRate>{true, false, true}));
  EXPECT_EQ(earth.Counting, (std::array<int, Artifact::MaxRate>{7, 8, 9}));

  const std::string slot = R"({"MineralType":"1","Count":2,"Is_Proceed":"True","EndTime":"2026-12-24T01:00:00Z"})";
  for (const auto& [stored, loaded] : {std::pair{4, 6}, {7, 7}}) {
    Json slots = Json::array();
    for (int i = 0; i < stored; ++i) slots.push_back(Json::parse(slot));
    Table::Of(TableList::MineDevelop).Read(Json{{"Mineral", slots}});
    ASSERT_EQ(game.contents->Mine_Mineral_List.size(), loaded);
    EXPECT_EQ(game.contents->Mine_Mineral_List[0].EndTime, engine::ServerTime(2026, 12, 24, 10));
  }
  Read(TableList::MineDevelop, R"({"Mineral": []})");
  EXPECT_EQ(game.contents->Mine_Mineral_List[5].EndTime, data.local_Time);

  Read(TableList::Soldier, R"({"Evolution": "[{\"Current_Step\":3}]"})");
  EXPECT_EQ(game.contents->초월_용병정보[0].Current_Step, 3);
}

TEST_F(FeatureTables, TheOldMineBecomesTheNewOne) {
  const Table& table = Table::Of(TableList::MineDevelop);
  EXPECT_EQ(table.Older(), TableList::Mine);
  const Json older = Json::parse(R"({"Processed_crystal": "12", "Mineral": [{"MineralType": 3, "Count": 7}]})");
  table.Create(&older);
  EXPECT_EQ(game.contents->Processed_crystal, 12);
  EXPECT_EQ(game.contents->Mine_Mineral_List[0].MineralType, MineralType::커버스톤광산);
}

TEST_F(FeatureTables, RelicsAreOneListWithTheDebrisFirst) {
  Read(TableList::RelicsMaterial, R"({"Item_List": [100, 1, 2, 3, 4]})");
  EXPECT_EQ(game.relics->CurrentPowder, 100);
  EXPECT_EQ(game.relics->Item[1][0], 4);
  game.relics->Item[9][2] = 30;
  const Json list = Table::Of(TableList::RelicsMaterial).Write()["Item_List"];
  ASSERT_EQ(list.size(), 31);
  EXPECT_EQ(list[30], 30);
}

TEST_F(FeatureTables, AnOpenedSmelteryWithoutItsItemsStartsAnew) {
  Read(TableList::Relics, R"({"Smeltery_Open": [true, true], "NewSmeltery_Open": [true], "NewSmeltery_Items": []})");
  EXPECT_FALSE(game.relics->Smeltery.Buy_List[0]);
  EXPECT_TRUE(game.relics->NewSmeltery.Buy_List[0]);
  EXPECT_EQ(game.relics->Smeltery.Items[14].Index, 14);
}

TEST_F(FeatureTables, CostumePartsInTheirOldFormAreSavedAgain) {
  using enum Costume_Parts_Type;
  EXPECT_TRUE(Read(TableList::Costume, R"({"Hair": [true, false, true], "ChatWindow": []})"));
  EXPECT_TRUE(game.costume->Of(머리).items[2].Is_Buy);
  EXPECT_FALSE(game.costume->Of(머리).items[1].Is_Buy);
  EXPECT_TRUE(game.costume->Of(채팅창).items[0].Is_Buy);
  EXPECT_TRUE(game.costume->Of(얼굴).items[0].Is_Buy) << "the first part belongs to everyone";
  EXPECT_FALSE(Read(TableList::Costume, R"({"Hair": ["X", "o"], "ChatWindow": ["X", "X"]})"));
  EXPECT_FALSE(game.costume->Of(머리).items[0].Is_Buy);
  EXPECT_TRUE(game.costume->Of(머리).items[1].Is_Buy);
  EXPECT_FALSE(game.costume->Of(채팅창).items[0].Is_Buy);
}

TEST_F(FeatureTables, ANewRequestBoardLeavesOutWhatIsInProgress) {
  Contents& contents = *game.contents;
  contents.Solider_Request_struct_List.resize(8);
  EXPECT_TRUE(Read(TableList::SoldierRequest, R"({"ProceedingRequest":
      "[{\"Index\":2,\"EndTime\":\"2026-12-24T00:00:00Z\",\"Soldier_1\":0,\"Soldier_2\":16,\"Soldier_3\":16}]"})"));
  EXPECT_EQ(contents.ProceedingList->at(0).Soldiers[0], 용병의뢰::용병타입::톰);
  std::vector<int> offers = contents.의뢰목록리스트;
  EXPECT_EQ(offers.size(), 6);
  std::ranges::sort(offers);
  EXPECT_EQ(std::ranges::adjacent_find(offers), offers.end());
  EXPECT_FALSE(std::ranges::binary_search(offers, 2));
  EXPECT_FALSE(Read(TableList::SoldierRequest, R"({"RequestList": [1, 5]})"));
}

TEST_F(FeatureTables, ANewPlayerGetsWhatHisWeaponHasEarned) {
  game.weapon->Weapon_Type = 53;
  Table::Of(TableList::Soldier).Create();
  EXPECT_EQ(game.contents->Soldier_Current_Point, 68);
  Table::Of(TableList::GuildBattle).Create();
  EXPECT_EQ(game.guildBattle->InitTime, engine::ServerTime(2026, 12, 22, 15));
  Table::Of(TableList::SpiritForest).Create();
  EXPECT_EQ(game.artifact->Stamina, 150);
}

TEST_F(FeatureTables, EquipmentCountsByItsSlotAndItsSet) {
  using Equipment = SoldierEquipment;
  const auto piece = [](Equipment::RatingType rating, Equipment::AbilityType ability, int value) {
    return Equipment::SoldierEquipmentData{.RatingType = rating,
                                           .SoldierType = SoldierType::톰,
                                           .AbilityType = ability,
                                           .AbilityValue = value,
                                           .SetAbilityType = Equipment::SetAbilityType::용병공격력,
                                           .SetAbilityValue = 50};
  };
  game.soldierEquipment->용병장비정보들 = {
      piece(Equipment::RatingType::D, Equipment::AbilityType::모험가최종데미지, 7),
      piece(Equipment::RatingType::S, Equipment::AbilityType::무기공격력퍼센트, 10)};
  Read(TableList::SoldierEquipment, R"({"Equips": "[[0,1,1,1]]", "SlotLevels": "[[3]]"})");
  EXPECT_EQ(game.soldierEquipment->모험가최종데미지, 9);
  EXPECT_EQ(game.soldierEquipment->무기공격력퍼센트, 30);
  EXPECT_EQ(game.soldierEquipment->용병공격력, 37) << "three quarters of the set";
  Read(TableList::SoldierEquipment, R"({"Equips": "[[99]]"})");
  EXPECT_EQ(game.soldierEquipment->모험가최종데미지, 0) << "a piece that the chart doesn't know gives nothing";
  EXPECT_EQ(game.soldierEquipment->장착장비[15][3], -1);
}

TEST_F(FeatureTables, IndicesOutOfRangeAreRefused) {
  for (const auto& [table, row] : {std::pair{TableList::Artifact, R"({"Slot_1": {"kind": 1, "Rate": 10}})"},
                                   {TableList::Artifact, R"({"Slot_2": {"kind": 7, "Rate": 0}})"},
                                   {TableList::Arcana, R"({"SelectCard": 16})"},
                                   {TableList::Costume, R"({"Current_Coustume": "{\"Hair_Num\":500}"})"},
                                   {TableList::Soldier, R"({"Soldier_SlotList": [1, -1, 0, 0]})"},
                                   {TableList::Relics, R"({"Smeltery_Items": [{"Current_progress": "OOOOOOOOOOO"}]})"},
                                   {TableList::MineDevelop, R"({"Mineral": [{"Count": 8}]})"}}) {
    EXPECT_THROW(Read(table, row), BadValue) << row;
  }
}

}  // namespace
