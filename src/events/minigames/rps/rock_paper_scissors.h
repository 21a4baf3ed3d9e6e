#pragma once
#include "prelude.h"

// Rock-paper-scissors. The sum of the player's games stands in its ranking alone.
struct RockPaperScissors {
  int64_t Event_RockPaperScissors_Score = 0;
  int Event_RockPaperScissors_Count = 0;     // games since the app was started, by which he has his perks
  std::string Event_RockPaperScissors_Info;  // how he introduces himself to his rivals
};
