#pragma once
#include "prelude.h"

// The slime-evasion game. Its best score stands in its ranking alone.
class SlimeEvasion {
 public:
  int64_t TotalScore = 0;
  int PlayCount = 0;  // since the game started
};
