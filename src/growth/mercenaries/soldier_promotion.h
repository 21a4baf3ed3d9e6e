#pragma once
#include "engine/property.h"

// The mercenaries' promotions.
class SoldierPromotion {
 public:
};
