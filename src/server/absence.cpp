#include "server/absence.h"

#include "engine/objects/world.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

using engine::ServerTime;

static const RecordOf<Absence> kRecord;

double Absence::Played() const { return clock_ ? before_ + clock_->Seconds() - plays_since_ : 0; }

ServerTime Absence::Now() const { return DataManager::Now().AddSeconds(Played()); }

void Absence::Frame() { seen_ = backend::Uptime(); }

void Absence::Pause(bool paused) {
  constexpr std::chrono::seconds kNoFrame{5};  // takes so long
  if (paused) {
    was_sleep_ = backend::Uptime() - seen_ > kNoFrame;
    before_ = Played();
    paused_ = true;
  }
  clock_ = &engine::World::Get().clock();
  plays_since_ = clock_->Seconds();
}

double Absence::TakeTime(ServerTime now) {
  constexpr double kDay = 86400;  // which nobody can have played since the last minute
  const double missed = std::round(now - Now());
  const double minutes = paused_ || missed > kDay ? std::floor(missed / 60) : 0;
  paused_ = false;
  before_ = 0;
  clock_ = &engine::World::Get().clock();
  plays_since_ = clock_->Seconds();
  return minutes;
}
