#pragma once
#include "player/stats/stat_slot.h"

// A bonus that holds while the elements have reached some levels.
struct Synergy {
  std::array<int, 4> levels;  // of fire, water, earth and wind; 0 where the element doesn't count
  StatSlot slot;
  float value;

  bool Holds() const;
};

// All 80; synergy 1 stands first.
std::span<const Synergy> Synergies();
