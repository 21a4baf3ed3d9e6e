#pragma once
#include "player/stats/calculate_manager.h"

// A slot of the stat calculator, for tables that say which one a level fills.
using StatSlot = std::variant<int CalculateManager::*, float CalculateManager::*>;

// Fills the slot with what `level` steps of `each` give. Reals are single-precision products.
void FillSlot(StatSlot slot, int level, float each);
