#pragma once
#include "engine/objects/routine.h"

namespace engine {

// For following what has no signal: `Start(NowAndEvery(1, [this] { Update(); }))`. The seconds are real ones.
inline Routine NowAndEvery(double seconds, std::function<void()> call) {
  while (true) {
    call();
    co_await RealSeconds(seconds);
  }
}

}  // namespace engine
