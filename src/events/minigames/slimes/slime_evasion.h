#pragma once
#include "prelude.h"

// The slime-evasion game. Its best score stands in its ranking alone.
class SlimeEvasion {
 public:
  int64_t TotalScore = 0;
  int PlayCount = 0;  // runs since the app was started, by which he has his perks
};
