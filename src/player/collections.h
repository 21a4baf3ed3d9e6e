#pragma once
#include "engine/property.h"

// The monsters killed for each of the 42 collections and not yet exchanged. Collection 1 stands first.
struct PlayerCollections {
  std::array<int, 42> Collections_Index{};

  // Raised when a count may have reached a step, or was lowered by a claim.
  engine::Signal<> Collection_Icon_Collection_Notice_Event;
};
