#pragma once
#include "prelude.h"

// The match-guess war.
class MiniGameWar {
 public:
  int TotalScore = 0;  // the best so far
};
