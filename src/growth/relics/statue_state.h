#pragma once
#include "engine/property.h"

// The steps of the six statues. Entry i is statue i + 1.
struct StatueState {
  std::array<engine::Property<int>, 6> Statue;
};
