#pragma once
#include "player/stats/calculate_manager.h"

// A slot of the stat calculator, for tables that say which one a level fills.
using StatSlot = std::variant<int CalculateManager::*, int64_t CalculateManager::*, float CalculateManager::*,
                              double CalculateManager::*, BigInteger CalculateManager::*>;

// Fills the slot with what `level` steps of `each` give. The product is one of the slot's own type: single precision
// for a float, and of the whole part of `each` for a whole number, which stops at its limits.
void FillSlot(StatSlot slot, int level, double each);
// Sets it to a value that is no such product; a whole number takes its whole part.
void SetSlot(CalculateManager& slots, StatSlot slot, double value);
