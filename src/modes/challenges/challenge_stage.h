#pragma once
#include "engine/property.h"

// The progress of the floor-climbing modes.
class ChallengeStage {
 public:
};
