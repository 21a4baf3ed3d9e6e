#include "goods/can_pay.h"
#include "player/costume/costume.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/red_dot.h"
#include "store/egg_shop.h"
#include "store/shops/eggs.h"
#include "store/store.h"
#include "store/wardrobe/wardrobe.h"

namespace {

constexpr std::array kDailyGoods{&Store::CurrentGold_Count, &Store::CurrentCoverStone_Count,
                                 &Store::CurrentSpinel_Count, &Store::CurrentMysterious_Count};

bool BoxWaits() {
  return std::ranges::any_of(kDailyGoods, [](auto count) { return Game().Of<Store>().*count == 0; });
}
void WatchBoxes(RedDot& dot) {
  for (const auto count : kDailyGoods) dot.Watch((Game().Of<Store>()).*count);
}
// A costume gives little, so its dot calls only him who won't miss the price.
bool CostumeWaits() {
  constexpr int kShare = 100;
  return CanSpare({Reword::스피넬, Costume::Normal_Costume_Price}, kShare) && !BasicCostumesForSale().empty();
}

const DotRule kDaily("일일상점", BoxWaits, WatchBoxes);
const DotRule kWardrobe("코스튬", CostumeWaits);

// His eggs last for a purchase every few days, and the dot doesn't stand there meanwhile.
bool EggWaits() {
  const bool may_act = EggRedrawPrice() == 0 || CanPay({Reword::신비한알, kEggOfferPrice});
  return Game().Of<PlayerInfo>().swordsmanship_Level >= kEggShopLevel &&
         (IsEggShopDue() || (!Game().Of<Store>().Mysterious_Is_Buy && may_act));
}
const DotRule kEgg("신비한알상점", EggWaits, [](RedDot& dot) { dot.Watch(Game().Of<Store>().Mysterious_Is_Buy); });

}  // namespace
