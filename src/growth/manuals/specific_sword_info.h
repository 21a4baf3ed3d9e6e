#pragma once
#include "engine/property.h"

// The levels of the manual traits.
class Specific_SwordInfo {
 public:
};
