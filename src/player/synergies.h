#pragma once
#include "player/stats/stat_slot.h"

// A bonus that holds while the elements have reached some levels.
struct Synergy {
  std::array<int, 4> levels;  // of fire, water, earth and wind; 0 where the element doesn't count
  StatSlot slot;
  float value;

  // Fills its slot by whether it holds at these levels of the elements, and tells that.
  bool Check(const std::array<int64_t, 4>& element_levels) const;
};

// How many held when they were last checked.
struct SynergiesHeld {
  int count = 0;
};

// All 80; synergy 1 stands first.
std::span<const Synergy> Synergies();
