#pragma once
#include "events/minigames/plays_of_the_day.h"

// The slime-evasion game. Its best score stands in its ranking alone.
class SlimeEvasion {
 public:
  int64_t TotalScore = 0;
  PlaysOfTheDay PlayCount;
};
