#pragma once
#include "engine/property.h"

// Relics, offerings, finds and statues.
class Relics {
 public:
};
