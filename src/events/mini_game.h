#pragma once
#include "engine/property.h"

// The state of the other small games.
class MiniGame {
 public:
};
