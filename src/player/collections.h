#pragma once
#include "engine/base/property.h"

// The monsters killed for each of the 42 collections and not yet exchanged. Collection 1 stands first.
struct PlayerCollections {
  // How many kills are exchanged for one reward.
  static constexpr std::array<int, 42> Collections_MaxCount{
      300,  2000, 800,  4000, 4000, 4000, 4000, 8000, 4000, 3000, 10000, 3000, 1000, 5000,
      5000, 5000, 5000, 5500, 3000, 2500, 9500, 4000, 1200, 5500, 5500,  6000, 6000, 4800,
      2600, 3000, 9000, 3800, 1100, 5150, 5150, 5500, 5500, 5000, 3000,  3000, 9000, 4000};

  std::array<int, 42> Collections_Index{};

  // Raised when a count may have reached a step, or was lowered by a claim.
  engine::Signal<> Collection_Icon_Collection_Notice_Event;

  // How many rewards the kills of a collection are good for; `index` counts from 0.
  int Collections_Claims(size_t index) const { return Collections_Index.at(index) / Collections_MaxCount.at(index); }
  bool Collections_Claimable() const {
    return std::ranges::any_of(std::views::iota(size_t{0}, Collections_Index.size()),
                               [&](size_t index) { return Collections_Claims(index) > 0; });
  }
};
