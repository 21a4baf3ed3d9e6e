#pragma once
#include "prelude.h"

// The match-guess war.
class MiniGameWar {
 public:
  int64_t TotalScore = 0;  // the best so far
};
