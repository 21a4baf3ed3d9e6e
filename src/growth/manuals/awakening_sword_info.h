#pragma once
#include "engine/property.h"

// The awakening secret arts: levels and the three equipped ones.
class Awakening_SwordInfo {
 public:
};
