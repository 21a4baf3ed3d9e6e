#pragma once
#include "engine/property.h"

// The owned and the worn costume parts.
class Costume {
 public:
};
