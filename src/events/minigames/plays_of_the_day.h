#pragma once
#include "engine/objects/time.h"

// How often a game was played today, whenever the app was started.
struct PlaysOfTheDay {
  int count = 0;
  engine::ServerTime day_ends;  // when it begins anew

  int Today() const;
  void Add();
};
