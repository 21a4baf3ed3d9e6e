#include "events/candy_basket.h"

#include "engine/random.h"

std::vector<CandyBasket::CandyBasket_Item> CandyBasket::CandyBasket_Random_Items() {
  std::vector<CandyBasket_Item> items(CandyBasket_Items_MaxCount);
  for (CandyBasket_Item& item : items) {
    item = {static_cast<CandyBasket_RewardType>(engine::Chance().Range(0, 8)), engine::Chance().Range(100, 600)};
  }
  return items;
}
