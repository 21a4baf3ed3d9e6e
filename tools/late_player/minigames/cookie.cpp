#include "events/minigames/cookie/cookie_house.h"
#include "stand/late_player.h"

namespace {

const LateLines kCookieHouse(LateTurn::Features, [](GameManager& game) {
  using enum CookieHouse::CookieHouseBreaking_Buff_Type;
  CookieHouse& cookies = game.Of<CookieHouse>();
  cookies.Event_CookieHouseBreaking_Buff_Types = {크리스탈, 크리스탈, 경험치, 경험치, 유물잔해, 찢어진비급서};
  cookies.Event_CookieHouseBreaking_Buffs = {1.95f, 1.8f, 39, 36.5f, 0.6f, 1.1f};
});

}  // namespace
