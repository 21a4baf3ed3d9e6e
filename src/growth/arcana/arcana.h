#pragma once
#include "engine/property.h"

// The arcana cards.
class Arcana {
 public:
};
