#pragma once
#include "engine/property.h"

// The slime-evasion game.
class SlimeEvasion {
 public:
};
