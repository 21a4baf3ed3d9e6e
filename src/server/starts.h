#pragma once

// How often the player has begun to play, on whatever device.
struct Starts {
  int count = 0;
};
