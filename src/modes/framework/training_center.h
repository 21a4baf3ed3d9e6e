#pragma once
#include "engine/property.h"

// The training ground's entries.
class TrainingCenter {
 public:
};
