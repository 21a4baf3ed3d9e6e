#include "server/dates.h"

#include "server/data_manager.h"

static const RecordOf<Dates> kRecord;

using engine::ServerTime;
using enum Dated;

// A fixed end is written {.end = ServerTime(2027, 9, 13)}; nothing renews after it.
Dates::Dates()
    : periods_{
          {Season, {}},
          {SecondSeason, {}},

          {GuildBattle, {}},

          {IAP_Event_Package_2nd_Special_1, {}},
          {IAP_Event_Package_2nd_Special_2, {}},
          {IAP_Event_Package_2nd_Special_3, {}},
          {IAP_Event_SummerSale, {}},
          {IAP_Event_SuperSale, {}},
          {IAP_Event_Package_AutumnRadu, {}},
          {IAP_Event_Package_Limit_1, {}},
          {IAP_Event_Package_Limit_2, {}},
          {IAP_Event_Package_Limit_3, {.closed = true}},
          {IAP_Event_Package_Sale_2, {.closed = true}},
          {IAP_Event_Package_Summer_1, {.closed = true}},
          {IAP_Event_Package_Summer_2, {.closed = true}},
          {IAP_Event_Package_Adventurer, {.closed = true}},
          {IAP_Event_FamilyMonth_Growth_Package, {.closed = true}},
          {IAP_Event_ExpBoost, {.closed = true}},

          {봄맞이이벤트, {.end = ServerTime(2023, 5, 1)}},
          {어린이날이벤트, {.end = ServerTime(2023, 6, 1)}},
          {호국보훈의날이벤트, {.end = ServerTime(2023, 8, 1)}},
          {크리스마스이벤트, {.end = ServerTime(2024, 1, 13)}},
      } {}

ServerTime Period::End() const { return end.value_or(DataManager::Get_Init_MonthFirstDay_12AM_ServerTime()); }

bool Period::IsOpen() const {
  const ServerTime now = DataManager::Now();
  return !closed && (!begin || now > *begin) && (!end || now < *end);
}

bool Period::IsOver() const { return closed || (end && DataManager::Now() > *end); }
