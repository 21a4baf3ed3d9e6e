#include "shell/hooks.h"

#include "engine/objects/world.h"

using namespace engine;

void Every(double seconds, std::function<void()> run) {
  World::Get().Kept().Add<Component>().Start([seconds, run]() -> Routine {
    while (true) {
      co_await RealSeconds(seconds);
      Guard(run);
    }
  });
}
