#pragma once
#include "engine/base/property.h"

// The steps of the six statues. Entry i is statue i + 1.
struct StatueState {
  StatueState();

  std::array<engine::Property<int>, 6> Statue;

  // What a statue's steps give together, in percent. Statues count from 1.
  static int 조각상_능력치(int number, int step);
  int 조각상_능력치(int number) const { return 조각상_능력치(number, Statue.at(number - 1)); }
};
