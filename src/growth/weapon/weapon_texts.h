#pragma once
#include "shell/game_manager.h"

// A text of the panel "장비".
template <typename... A>
std::string GearText(std::string_view key, const A&... arguments) {
  return GameManager::Text(LocalTableType::장비, key, arguments...);
}

// The pages of that panel that open with a tier of the weapon.
constexpr int kEnhancementTier = 50, kAwakeningTier = 55;
std::string TierNeeded(int tier);  // what such a page says; empty once the weapon has the tier
