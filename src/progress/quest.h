#pragma once
#include "engine/property.h"

// The quest line.
class Quest {
 public:
};
