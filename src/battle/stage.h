#pragma once
#include "engine/property.h"

// The main stage: its progress, its monsters and the gold cave's counters.
class Stage {
 public:
};
