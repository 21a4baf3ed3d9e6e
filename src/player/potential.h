#pragma once
#include "engine/property.h"

// The potential levels and the awakening step.
class Potential {
 public:
};
