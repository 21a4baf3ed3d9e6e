#pragma once
#include "engine/property.h"

// The hero's weapon: tier, reinforcement and the four awakening tracks.
class Weapon {
 public:
};
