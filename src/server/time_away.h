#pragma once
#include "backend/request.h"
#include "engine/base/property.h"
#include "engine/objects/time.h"

// How long the player was away, and the minutes of it that weren't paid yet. The service tells its clock once a minute,
// and not at all while the network or the server is away; what was played meanwhile doesn't count.
class TimeAway {
 public:
  TimeAway();

  // Stored with the table PlayerInfo, so who pays takes off what he paid for before that is saved.
  engine::Property<double> unpaid;
  static constexpr int kMostMinutes = 960;

  void Frame();             // the game runs
  void Pause(bool paused);  // the game, or the machine
  // Whether the pause was a sleep of the machine that has just ended. The network may not be back yet, so nothing waits
  // for it.
  bool IsWakingUp() const;
  // The service tells its clock again. Returns whether he was away for long enough to be paid.
  bool Take(engine::ServerTime now);

 private:
  double paused_at_ = 0;                                // by the world's clock
  std::chrono::milliseconds seen_ = backend::Uptime();  // when the game ran last
  bool was_sleep_ = false;
};
