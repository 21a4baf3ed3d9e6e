#pragma once
#include "engine/property.h"

// The state that many features share.
class Contents {
 public:
};
