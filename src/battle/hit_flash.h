#pragma once
#include "engine/drawing/painter.h"
#include "engine/objects/world.h"

// Between two large flashes: more than three a second can set off an epileptic seizure, and eyes don't hurry with the
// fight.
class FlashPause {
 public:
  bool IsOver() {  // and begins anew then
    constexpr double kPause = 0.34;
    const double now = engine::World::Get().clock().Seconds();
    if (now < begin_ + kPause) return false;
    begin_ = now;
    return true;
  }

 private:
  double begin_ = -10;
};

// The red of somebody who is hit. Hits in quick succession share one, or he would stay red and couldn't be recognised.
class HitFlash {
 public:
  // Also of blue ones, whose faces can still be seen.
  static constexpr engine::PictureLook kLook{.tint = {1, 0.52f, 0.6f, 1}, .flash = 0.3f};

  void Begin(float seconds) {
    if (pause_.IsOver()) end_ = Now() + seconds;
  }
  bool IsOn() const { return Now() < end_; }

 private:
  static double Now() { return engine::World::Get().clock().Seconds(); }
  FlashPause pause_;
  double end_ = -10;
};
