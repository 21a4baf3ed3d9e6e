#pragma once
#include "backend/request.h"
#include "engine/objects/time.h"

// Tells the time away from the time that was played. The service tells its clock once a minute, and not at all while
// the network or the server is away.
class Absence {
 public:
  void Frame();             // the game runs
  void Pause(bool paused);  // the game, or the machine
  // The last pause was the machine's sleep, of which it told only when it was over. Its network may wake up later.
  bool WasSleep() const { return was_sleep_; }
  // The service tells its clock again. Returns the minutes that the player was away since the last time.
  double TakeTime(engine::ServerTime now);
  // By what was told last, and what he has played since.
  engine::ServerTime Now() const;

 private:
  double Played() const;  // seconds, since then
  void CountFrom(double played);
  const engine::Clock* clock_ = nullptr;
  double before_ = 0, plays_since_ = 0;  // seconds played before the last pause; when the game went on after it
  std::chrono::milliseconds seen_ = backend::Uptime();  // when the game ran last
  bool was_sleep_ = false;
};
