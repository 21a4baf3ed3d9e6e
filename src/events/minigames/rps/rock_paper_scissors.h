#pragma once
#include "events/minigames/plays_of_the_day.h"

// Rock-paper-scissors. The sum of the player's games stands in its ranking alone.
struct RockPaperScissors {
  int64_t Event_RockPaperScissors_Score = 0;
  PlaysOfTheDay Event_RockPaperScissors_Count;
  std::string Event_RockPaperScissors_Info;  // how he introduces himself to his rivals
};
