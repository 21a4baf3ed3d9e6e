#pragma once
#include "engine/property.h"

// The arena.
class PVEClass {
 public:
};
