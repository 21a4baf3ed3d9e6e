#pragma once
#include "engine/property.h"

// The weapon traits.
class Specificity {
 public:
};
