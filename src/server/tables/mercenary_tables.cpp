/*
 * Registers the tables that tie saved rows to the soldier members of Contents, to SoldierEquipment
 * and to SoldierPromotion. Each description runs once, while its constant is constructed, and
 * leaves functions behind that run whenever a row is read, created or written. The first two name
 * columns that have to be read before the others, because later values depend on them. Steps that
 * need several columns at once wait for Created or AfterRead.
 */
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/mercenaries/soldier_promotion.h"
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

// Created runs only when a record is newly made, after all its columns were set. An ordinary load
// doesn't call Get_Soldier_Point and takes the points from RealStat.
const TableOf<Contents> kSoldier(TableList::Soldier, &Records::contents, [](auto& table) {
  table
      .Object("RealStat",
              [](auto& stat) {
                stat.Column("Soldier_Current_Point", &Contents::Soldier_Current_Point)
                    .Column("Soldier_Damage_Level", &Contents::Soldier_Damage_Level)
                    .Column("Soldier_AttackSpeed_Level", &Contents::Soldier_AttackSpeed_Level)
                    .Column("Soldier_CriticalDamage_Level", &Contents::Soldier_Critical_Damage_Level)
                    .Column("Soldier_Physical_Damage_Level", &Contents::Soldier_Physical_Damage_Level)
                    .Column("Soldier_Magic_Damage_Level", &Contents::Soldier_Magic_Damage_Level)
                    .Column("Soldier_Evolution_Point", &Contents::Soldier_Evolution_Point);
              })
      .template Column<Within<0, 16>>("Index", &Contents::Soldier_Current_Index)
      .template Column<Within<0, 16>>("Soldier_SlotList", &Contents::Soldier_SlotList)
      .Each(Numbered("Level_", 16), &Contents::Soldier_Lv)
      .Column("FailCount", &Contents::Soldier_Fail_Count)
      .template Column<JsonText>("Evolution", &Contents::초월_용병정보)
      .Column("Exchange_TK", &Contents::Soldier_Evolution_Ex_Ticket)
      .Created([](Contents& contents) { contents.Get_Soldier_Point(); });
  // The levels come before the points that were bought for them.
  std::vector<std::string> first = {"Index", "Soldier_SlotList", "FailCount"};
  // Adds Level_1 to Level_16, so 19 columns are read first. RealStat, Evolution and Exchange_TK
  // follow in the order in which they are described.
  std::ranges::copy(Numbered("Level_", 16), std::back_inserter(first));
  table.ReadFirst(first);
});

// A column's absent value is set before the row is searched for it, so 의뢰서목록초기화 runs on every
// read, and a stored RequestList then replaces its result. That is why ProceedingRequest has to be
// in the record by then.
const TableOf<Contents> kSoldierRequest(TableList::SoldierRequest, &Records::contents, [](auto& table) {
  // A new board leaves out what is in progress.
  table.ReadFirst({"InitTime", "ProceedingRequest"})
      .Column("InitTime", &Contents::InitTime_용병의뢰, [] { return DataManager::Now().AddDays(-3); })
      .Column("RequestList", &Contents::의뢰목록리스트,
              [](auto&) { GameManager::instance->contents->의뢰서목록초기화(); })
      .template Column<JsonText>("ProceedingRequest", &Contents::ProceedingList)
      .AfterRead([](Contents& contents, const Json& row) {
        // Requests that the chart doesn't know can be neither shown nor paid.
        const auto known = [&](int index) {
          // With 10 entries in the chart, 0 to 9 pass, while -1 and 10 are dropped. std::ssize
          // keeps the comparison signed.
          return index >= 0 && index < std::ssize(contents.Solider_Request_struct_List);
        };
        // Both lists are filtered in a copy and then assigned back whole.
        std::vector<int> offers = contents.의뢰목록리스트;
        std::erase_if(offers, std::not_fn(known));
        contents.의뢰목록리스트 = offers;
        std::vector<Contents::Request_Info> proceeding = contents.ProceedingList;
        std::erase_if(proceeding, [&](const Contents::Request_Info& request) { return !known(request.Index); });
        contents.ProceedingList = proceeding;
        // True when the board was made during this read. Without the save that follows, the next
        // load would again find no list and make another board.
        return !row.contains("RequestList");
      });
});

const TableOf<SoldierEquipment> kSoldierEquipment(
    TableList::SoldierEquipment, &Records::soldierEquipment, [](auto& table) {
      // Needs all columns in place, so it runs after them on both ways into the record: Created
      // for a new player, AfterRead for a stored row. It returns nothing, so it never asks for a
      // save.
      const auto apply = [](SoldierEquipment& equipment) { equipment.장착아이템능력치적용(); };
      // Equips falls back to -1 instead of 0, unlike the other columns here, which are simply
      // cleared.
      table.template List<JsonText>("Spinels", &SoldierEquipment::가공된스피넬)
          .Column("Ticket", &SoldierEquipment::스피넬가공티켓)
          .template Column<JsonText>("Equips", &SoldierEquipment::장착장비, -1)
          .template Column<JsonText>("SlotLevels", &SoldierEquipment::장착칸강화수치)
          .template Column<JsonText>("ItemCounts", &SoldierEquipment::아이템획득수량)
          .Created(apply)
          .AfterRead([apply](SoldierEquipment& equipment, const Json&) { apply(equipment); });
    });

const TableOf<SoldierPromotion> kSoldierPromotion(
    TableList::SoldierPromotion, &Records::soldierPromotion, [](auto& table) {
      // The upper end is a template argument, so 용병승급최대인덱스 has to be a compile-time constant.
      table.template Column<Within<0, SoldierPromotion::용병승급최대인덱스>>("CurrentProgress",
                                                                             &SoldierPromotion::현재진행도);
    });

}  // namespace
