#pragma once
#include "engine/property.h"

// The stat calculator: the slots that every growth system fills, and the formulas over them.
class CalculateManager {
 public:
};
