#pragma once
#include "prelude.h"

namespace engine {

// How far the clock that `ServerTime` tells is ahead of UTC: nine hours, or for a service that is the player's own as
// much as his. It is set before anything is loaded from a service.
void SetServerClock(std::chrono::minutes ahead);
std::chrono::minutes ServerClock();

}  // namespace engine
