#include "events/minigames/candy_basket.h"

#include "engine/base/random.h"

std::array<CandyBasket::CandyBasket_Item, 8> CandyBasket::CandyBasket_Random_Items() {
  std::array<CandyBasket_Item, CandyBasket_Items_MaxCount> items;
  for (CandyBasket_Item& item : items) {
    item = {static_cast<CandyBasket_RewardType>(engine::Chance().Range(0, 8)), engine::Chance().Range(100, 600)};
  }
  return items;
}
