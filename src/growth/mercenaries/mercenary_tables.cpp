#include "growth/mercenaries/equipment_actions.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "server/game_clock.h"
#include "server/tables/table.h"

namespace {

const TableRules kSoldierRules{"Soldier",
                               {.order = 606,
                                .percent = 60,
                                .open = {"Index", "Evolution", "Level_1", "Level_2", "Level_3", "Level_4", "Level_5",
                                         "Level_6", "Level_7", "Level_8", "Level_9", "Level_10", "Level_11", "Level_12",
                                         "Level_13", "Level_14", "Level_15", "Level_16"}}};
const TableOf<MercenaryState> kSoldier("Soldier", [](auto& table) {
  table
      .Object("RealStat",
              [](auto& stat) {
                stat.Column("Soldier_Current_Point", &MercenaryState::Soldier_Current_Point)
                    .AtLeast(0)
                    .Column("Soldier_Damage_Level", &MercenaryState::Soldier_Damage_Level)
                    .Within(0, TopLevelOf(SoldierStat::Damage))
                    .Column("Soldier_AttackSpeed_Level", &MercenaryState::Soldier_AttackSpeed_Level)
                    .Within(0, TopLevelOf(SoldierStat::AttackSpeed))
                    .Column("Soldier_CriticalDamage_Level", &MercenaryState::Soldier_Critical_Damage_Level)
                    .Within(0, TopLevelOf(SoldierStat::CriticalDamage))
                    .Column("Soldier_Physical_Damage_Level", &MercenaryState::Soldier_Physical_Damage_Level)
                    .Within(0, TopLevelOf(SoldierStat::PhysicalDamage))
                    .Column("Soldier_Magic_Damage_Level", &MercenaryState::Soldier_Magic_Damage_Level)
                    .Within(0, TopLevelOf(SoldierStat::MagicDamage))
                    .Column("Soldier_Evolution_Point", &MercenaryState::Soldier_Evolution_Point)
                    .AtLeast(0);
              })
      .Column("Index", &MercenaryState::Soldier_Current_Index)
      .Within(0, 16)
      .Column("Soldier_SlotList", &MercenaryState::Soldier_SlotList)
      .Within(0, 16)
      .Each(Numbered("Level_", 16), &MercenaryState::Soldier_Lv)
      .Within(0, kTopSoldierLevel)
      .Column("FailCount", &MercenaryState::Soldier_Fail_Count)
      .AtLeast(0)
      .template Column<JsonText>("Evolution", &MercenaryState::초월_용병정보)
      .AtLeast(0)
      .Column("Exchange_TK", &MercenaryState::Soldier_Evolution_Ex_Ticket)
      .AtLeast(0)
      .Created([](MercenaryState& state) { state.Get_Soldier_Point(); })
      .AfterRead([](MercenaryState& state, const Json&) {
        for (const MercenaryState::Soldier_Evolution& soldier : state.초월_용병정보) {
          CheckRange(soldier.Current_Step, 0, kTopTranscendence);
          for (const int level : soldier.SP_Level) CheckRange(level, 0, kTopTraitLevel);
        }
      });
  // The levels come before the points that were bought for them.
  std::vector<std::string> first = {"Index", "Soldier_SlotList", "FailCount"};
  std::ranges::copy(Numbered("Level_", 16), std::back_inserter(first));
  table.ReadFirst(first);
});

const TableRules kSoldierRequestRules{"SoldierRequest", {.order = 700}};
const TableOf<MercenaryState> kSoldierRequest("SoldierRequest", [](auto& table) {
  // A new board leaves out what is in progress.
  table.ReadFirst({"InitTime", "ProceedingRequest"})
      .Column("InitTime", &MercenaryState::InitTime_용병의뢰, [] { return Now().AddDays(-3); })
      .Column("RequestList", &MercenaryState::의뢰목록리스트, [](auto&) { Mercenaries().의뢰서목록초기화(); })
      .template Column<JsonText>("ProceedingRequest", &MercenaryState::ProceedingList)
      .AfterRead([](MercenaryState& state, const Json& row) {
        // Requests that the chart doesn't know can be neither shown nor paid.
        const auto known = [&](int index) {
          return index >= 0 && index < std::ssize(state.Solider_Request_struct_List);
        };
        std::vector<int> offers = state.의뢰목록리스트;
        std::erase_if(offers, std::not_fn(known));
        state.의뢰목록리스트 = offers;
        std::vector<MercenaryState::Request_Info> proceeding = state.ProceedingList;
        std::erase_if(proceeding, [&](const MercenaryState::Request_Info& request) { return !known(request.Index); });
        state.ProceedingList = proceeding;
        return !row.contains("RequestList");
      });
});

const TableRules kSoldierEquipmentRules{"SoldierEquipment", {.order = 705}};
const TableOf<SoldierEquipment> kSoldierEquipment("SoldierEquipment", [](auto& table) {
  const auto apply = [](SoldierEquipment& equipment) { equipment.장착아이템능력치적용(); };
  table.template List<JsonText>("Spinels", &SoldierEquipment::가공된스피넬)
      .AtLeast(0)
      .Column("Ticket", &SoldierEquipment::스피넬가공티켓)
      .AtLeast(0)
      .template Column<JsonText>("Equips", &SoldierEquipment::장착장비, -1)
      .Within(-1, kSoldierCount * kPiecesEach - 1)
      .template Column<JsonText>("SlotLevels", &SoldierEquipment::장착칸강화수치)
      .Within(0, kTopSlotLevel)
      .template Column<JsonText>("ItemCounts", &SoldierEquipment::아이템획득수량)
      .AtLeast(0)
      .Created(apply)
      .AfterRead([apply](SoldierEquipment& equipment, const Json&) { apply(equipment); });
});

const TableRules kSoldierPromotionRules{"SoldierPromotion", {.order = 706}};
const TableOf<SoldierPromotion> kSoldierPromotion("SoldierPromotion", [](auto& table) {
  table.Column("CurrentProgress", &SoldierPromotion::현재진행도).Within(0, SoldierPromotion::용병승급최대인덱스);
});

}  // namespace
