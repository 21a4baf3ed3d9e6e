#include "events/minigames/cookie/cookie_house.h"

#include "server/tables/table.h"

namespace {

const TableOf<CookieHouse> kTable("CookieHouseBreaking_4", [](TableOf<CookieHouse>& table) {
  table.Column("Ranking_Damage", &CookieHouse::Event_CookieHouseBreaking_Ranking_Damage)
      .AtLeast(0)
      .Column("EXP_Buffs", &CookieHouse::Event_CookieHouseBreaking_Buffs)
      .Within(0, 100)
      .Column("EXP_Buff_Types", &CookieHouse::Event_CookieHouseBreaking_Buff_Types);
});

}  // namespace
