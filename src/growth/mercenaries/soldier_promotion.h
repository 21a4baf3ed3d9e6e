#pragma once
#include "engine/base/property.h"

// The mercenaries' promotions: one after the other, three times round.
class SoldierPromotion {
 public:
  static constexpr int 용병승급최대인덱스 = 48;

  engine::Property<int> 현재진행도;  // promotions done
};
