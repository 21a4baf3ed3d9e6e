#pragma once
#include "shell/game_manager.h"
#include "shell/texts_of.h"

// Texts of the panel "장비", and of the popup in which the weapon is reinforced.
inline constexpr TextsOf GearText{LocalTableType::장비}, WeaponText{LocalTableType::무기강화팝업};

// The pages of that panel that open with a tier of the weapon.
constexpr int kEnhancementTier = 50, kAwakeningTier = 55;
std::string TierNeeded(int tier);  // what such a page says; empty once the weapon has the tier
