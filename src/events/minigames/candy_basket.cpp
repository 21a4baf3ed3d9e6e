#include "events/minigames/candy_basket.h"

#include "engine/base/random.h"

std::array<CandyBasket::CandyBasket_Item, 8> CandyBasket::CandyBasket_Random_Items() {
  constexpr int kKinds = std::to_underlying(CandyBasket_RewardType::각성촉진제) + 1;
  constexpr int kLeastPoints = 100, kMostPoints = 599;
  std::array<CandyBasket_Item, CandyBasket_Items_MaxCount> items;
  for (CandyBasket_Item& item : items) {
    item = {static_cast<CandyBasket_RewardType>(engine::Chance("candy basket").Range(0, kKinds)),
            engine::Chance("candy basket").Range(kLeastPoints, kMostPoints + 1)};
  }
  return items;
}
