#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// What time it is in the game: as its service has told it, once a minute, and not moving between; the first day of year
// 1 until then.
engine::ServerTime Now();
// To the second: with what the player has played since.
engine::ServerTime ExactNow();
// The first midnight after now, and the first that begins a Monday or a month.
engine::ServerTime NextMidnight();
engine::ServerTime NextMonday();
engine::ServerTime NextMonth();

// For what follows the time as it moves.
struct GameClock {
  GameClock();
  engine::Property<engine::ServerTime> time;
  engine::Property<bool> is_hot_time;  // told each time
  std::optional<double> told_at;       // by the world's clock, and later by each pause since
};
