#pragma once
#include "engine/base/property.h"

// The four rune workshops.
struct RuneState {
  // Sixteen pieces, of which four each make an item.
  struct Workshop {
    std::array<bool, 16> OpenList{};
    std::array<engine::Property<int>, 16> 조각;    // the pieces' levels
    std::array<engine::Property<bool>, 4> 아이템;  // whether the item is complete
  };

  Workshop Rune;
  Workshop Rune_Improved;
  Workshop Rune_Awakened;
  Workshop 침식된_Rune;
};
