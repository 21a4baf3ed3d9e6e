#pragma once
#include "engine/property.h"

// The match-guess war.
class MiniGameWar {
 public:
};
