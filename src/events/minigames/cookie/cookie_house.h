#pragma once
#include "prelude.h"

// The cookie house: the best damage, and the buffs that the player drew.
struct CookieHouse {
  enum class CookieHouseBreaking_Buff_Type { 경험치, 커버스톤2개, 크리스탈, 찢어진비급서, 유물잔해 };

  int64_t Event_CookieHouseBreaking_Ranking_Damage = 0;
  std::array<float, 6> Event_CookieHouseBreaking_Buffs{};
  std::array<CookieHouseBreaking_Buff_Type, 6> Event_CookieHouseBreaking_Buff_Types{};
};
