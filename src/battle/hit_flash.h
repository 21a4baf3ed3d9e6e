#pragma once
#include "engine/drawing/painter.h"
#include "engine/objects/world.h"

// The red of somebody who is hit. Hits in quick succession share one, or he would stay red and couldn't be recognised.
class HitFlash {
 public:
  // Also of blue ones, whose faces can still be seen.
  static constexpr engine::PictureLook kLook{.tint = {1, 0.52f, 0.6f, 1}, .flash = 0.3f};

  void Begin(float seconds) {
    constexpr double kEvery = 0.4;  // more than three flashes a second can set off an epileptic seizure
    const double now = Now();
    if (now < begin_ + kEvery) return;
    begin_ = now;
    end_ = now + seconds;
  }
  bool IsOn() const { return Now() < end_; }

 private:
  static double Now() { return engine::World::Get().clock().Seconds(); }  // however fast the fight is
  double begin_ = -10, end_ = -10;
};
