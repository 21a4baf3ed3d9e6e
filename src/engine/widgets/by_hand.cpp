#include "engine/widgets/by_hand.h"

#include "engine/objects/world.h"

namespace engine {

int ByHand::depth_ = 0;
double ByHand::moved_at_ = 0;

void ByHand::Moved() { moved_at_ = World::Get().clock().Seconds(); }

double ByHand::RestsFor() {
  World& world = World::Get();
  return world.touch.IsDown() ? 0 : world.clock().Seconds() - moved_at_;
}

bool ByHand::IsAway() { return RestsFor() > 60; }

}  // namespace engine
