#pragma once
#include "engine/property.h"

// The mercenaries' equipment.
class SoldierEquipment {
 public:
};
