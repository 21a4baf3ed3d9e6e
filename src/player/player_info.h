#pragma once
#include "engine/property.h"

// The player: his goods, level, job, techniques, passives and collections.
class PlayerInfo {
 public:
};
