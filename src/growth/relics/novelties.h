#pragma once
#include "engine/property.h"

// The eight novelties.
class Novelties {
 public:
};
