#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/weapon/weapon.h"
#include "server/table_fixture.h"

namespace {

using MercenaryTables = TableTest;

TEST_F(MercenaryTables, ListsAreFilledUpToTheirLength) {
  ReadText("Soldier", R"({"Evolution": "[{\"Current_Step\":3}]"})");
  EXPECT_EQ(game.Of<MercenaryState>().초월_용병정보[0].Current_Step, 3);
}

TEST_F(MercenaryTables, ANewRequestBoardLeavesOutWhatIsInProgress) {
  MercenaryState& state = game.Of<MercenaryState>();
  state.Solider_Request_struct_List.resize(8);
  EXPECT_TRUE(ReadText("SoldierRequest", R"({"ProceedingRequest":
      "[{\"Index\":2,\"EndTime\":\"2026-12-24T00:00:00Z\",\"Soldier_1\":0,\"Soldier_2\":16,\"Soldier_3\":16}]"})"));
  EXPECT_EQ(state.ProceedingList->at(0).Soldiers[0], 용병의뢰::용병타입::톰);
  std::vector<int> offers = state.의뢰목록리스트;
  EXPECT_EQ(offers.size(), 6);
  std::ranges::sort(offers);
  EXPECT_EQ(std::ranges::adjacent_find(offers), offers.end());
  EXPECT_FALSE(std::ranges::binary_search(offers, 2));
  EXPECT_FALSE(ReadText("SoldierRequest", R"({"RequestList": [1, 5]})"));
}

TEST_F(MercenaryTables, ANewPlayerGetsWhatHisWeaponHasEarned) {
  game.Of<Weapon>().Weapon_Type = 53;
  Table::Of("Soldier").Create();
  EXPECT_EQ(game.Of<MercenaryState>().Soldier_Current_Point, 68);
}

TEST_F(MercenaryTables, EquipmentCountsByItsSlotAndItsSet) {
  using Equipment = SoldierEquipment;
  const auto piece = [](Equipment::RatingType rating, Equipment::AbilityType ability, int value) {
    return Equipment::SoldierEquipmentData{.RatingType = rating,
                                           .SoldierType = SoldierType::톰,
                                           .AbilityType = ability,
                                           .AbilityValue = value,
                                           .SetAbilityType = Equipment::SetAbilityType::용병공격력,
                                           .SetAbilityValue = 50};
  };
  game.Of<SoldierEquipment>().용병장비정보들 = {
      piece(Equipment::RatingType::D, Equipment::AbilityType::모험가최종데미지, 7),
      piece(Equipment::RatingType::S, Equipment::AbilityType::무기공격력퍼센트, 10)};
  ReadText("SoldierEquipment", R"({"Equips": "[[0,1,1,1]]", "SlotLevels": "[[3]]"})");
  EXPECT_EQ(game.Of<SoldierEquipment>().모험가최종데미지, 9);
  EXPECT_EQ(game.Of<SoldierEquipment>().무기공격력퍼센트, 30);
  EXPECT_EQ(game.Of<SoldierEquipment>().용병공격력, 37) << "three quarters of the set";
  ReadText("SoldierEquipment", R"({"Equips": "[[99]]"})");
  EXPECT_EQ(game.Of<SoldierEquipment>().모험가최종데미지, 0) << "a piece that the chart doesn't know gives nothing";
  EXPECT_EQ(game.Of<SoldierEquipment>().장착장비[15][3], -1);
}

TEST_F(MercenaryTables, IndicesOutOfRangeAreRefused) {
  EXPECT_THROW(ReadText("Soldier", R"({"Soldier_SlotList": [1, -1, 0, 0]})"), BadValue);
}

}  // namespace
