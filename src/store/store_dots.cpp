#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/red_dot.h"
#include "store/costume.h"
#include "store/egg_shop.h"
#include "store/store.h"

namespace {

constexpr std::array kDailyGoods{&Store::CurrentGold_Count, &Store::CurrentCoverStone_Count,
                                 &Store::CurrentSpinel_Count, &Store::CurrentMysterious_Count};

bool StoreHasSomething() {
  const Store& store = *Game().store;
  return std::ranges::any_of(kDailyGoods, [&](auto count) { return store.*count == 0; }) ||
         !Game().costume->Buy_All_The_Normal_Costumes();
}
const DotRule kStore("상점", StoreHasSomething, [](RedDot& dot) {
  for (const auto count : kDailyGoods) dot.Watch((*Game().store).*count);
});

bool EggWaits() { return Game().playerInfo->swordsmanship_Level >= kEggShopLevel && !Game().store->Mysterious_Is_Buy; }
const DotRule kEgg("신비한알상점", EggWaits, [](RedDot& dot) { dot.Watch(Game().store->Mysterious_Is_Buy); });

}  // namespace
