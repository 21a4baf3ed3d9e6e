#pragma once
#include "engine/base/property.h"

// The four rune workshops.
struct RuneState {
  RuneState();  // levels and items fill their slots by themselves

  // Sixteen pieces, of which four each make an item.
  struct Workshop {
    std::array<bool, 16> OpenList{};
    std::array<engine::Property<int>, 16> 조각;    // the pieces' levels
    std::array<engine::Property<bool>, 4> 아이템;  // whether the item is complete

    // Level 10 is enough, also where the pieces rise further.
    bool IsComplete() const {
      return std::ranges::all_of(조각, [](int level) { return level >= 10; }) &&
             std::ranges::all_of(아이템, [](bool complete) { return complete; });
    }
  };

  Workshop Rune;
  Workshop Rune_Improved;
  Workshop Rune_Awakened;
  Workshop 침식된_Rune;

  bool Rune_Complete_Check() const { return Rune.IsComplete(); }
  bool Rune_Improved_Complete_Check() const { return Rune_Improved.IsComplete(); }
  bool Rune_Awakened_Complete_Check() const { return Rune_Awakened.IsComplete(); }
  bool Rune_침식된_Complete_Check() const { return 침식된_Rune.IsComplete(); }
};
