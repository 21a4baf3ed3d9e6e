#include "engine/widgets/second_tap.h"

#include "engine/objects/world.h"

namespace engine {

void SecondTap::Begin() {
  finger_ = World::Get().touch.Point();
  since_ = World::Get().clock().Seconds();
}

void SecondTap::Shown() {
  appeared_ = true;
  Begin();
}

void SecondTap::OfferChanged() {
  appeared_ = false;
  Begin();
}

bool SecondTap::Takes(Vec2 point) const {
  constexpr float kSamePlace = 60;
  const bool elsewhere = !opens_by_itself_ && (point - finger_).Length() > kSamePlace;
  return elsewhere || !IsFresh();
}

bool SecondTap::IsFresh() const { return World::Get().clock().Seconds() - since_ < kRest; }

void SecondTap::Refused() {
  if (appeared_) Begin();
}

}  // namespace engine
