#include "server/absence.h"

#include "engine/objects/world.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"

using engine::ServerTime;

static const RecordOf<Absence> kRecord;

double Absence::Played() const { return clock_ ? before_ + clock_->Seconds() - plays_since_ : 0; }

ServerTime Absence::Now() const { return ::Now().AddSeconds(Played()); }

void Absence::Frame() { seen_ = backend::Uptime(); }

void Absence::Pause(bool paused) {
  constexpr std::chrono::seconds kNoFrame{5};  // takes so long
  if (paused) was_sleep_ = backend::Uptime() - seen_ > kNoFrame;
  CountFrom(paused ? Played() : before_);
}

double Absence::TakeTime(ServerTime now) {
  const double missed = std::round(now - Now());
  CountFrom(0);
  return std::floor(missed / 60);
}

void Absence::CountFrom(double played) {
  before_ = played;
  clock_ = &engine::World::Get().clock();
  plays_since_ = clock_->Seconds();
}
