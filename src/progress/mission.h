#pragma once
#include "engine/property.h"

// Missions and achievements.
class Mission {
 public:
};
