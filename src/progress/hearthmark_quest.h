#pragma once
#include "engine/property.h"

// The growth guides.
class HearthmarkQuest {
 public:
};
