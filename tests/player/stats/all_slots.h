#pragma once
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

// All that the stat calculator holds, for tests of what fills it: they compare, and name no slot.
using StatSlots = std::map<std::string_view, std::string>;

inline StatSlots AllSlots() {
  StatSlots slots;
  Game().Of<CalculateManager>().VisitSlots(
      [&](std::string_view name, const auto& slot) { slots[name] = engine::Format("{0}", slot); });
  return slots;
}

inline std::set<std::string_view> ChangedSince(const StatSlots& before) {
  std::set<std::string_view> changed;
  for (const auto& [name, value] : AllSlots()) {
    if (value != before.at(name)) changed.insert(name);
  }
  return changed;
}
