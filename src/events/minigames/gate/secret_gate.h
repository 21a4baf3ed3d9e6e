#pragma once
#include "engine/objects/time.h"

// The secret gate: what the player's last run came to in its courses of 10, 15 and 20 floors.
class SecretGate {
 public:
  enum class 랭킹타입 { 층10, 층15, 층20 };

  랭킹타입 Selected_Rank{};      // the course that was entered last
  bool IsPlay = false;           // it hasn't ended
  engine::ServerTime ClearTime;  // of the last one that has: only that uses its day's entry
  int BestFloor10 = 0;
  int BestFloor15 = 0;
  int BestFloor20 = 0;
};
