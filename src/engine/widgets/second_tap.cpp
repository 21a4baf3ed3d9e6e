#include "engine/widgets/second_tap.h"

#include "engine/objects/world.h"

namespace engine {

// Its guard holds for the scene too.
static Object& All() { return World::Get().Kept(); }

void SecondTap::Uncovered() {
  SecondTap* guard = All().Get<SecondTap>();
  if (!guard) guard = &All().Add<SecondTap>(true);
  guard->OfferChanged();
}

SecondTap* SecondTap::Against(const Object& widget, std::optional<Vec2> point) {
  const auto on = [point](const Object& object) {
    SecondTap* guard = object.Get<SecondTap>();
    return guard && !guard->Takes(point) ? guard : nullptr;
  };
  for (const Object* at = &widget; at; at = at->Parent()) {
    if (SecondTap* guard = on(*at)) return guard;
  }
  return on(All());
}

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

bool SecondTap::Takes(std::optional<Vec2> point) const {
  constexpr float kSamePlace = 60;
  const bool elsewhere = point && !opens_by_itself_ && (*point - finger_).Length() > kSamePlace;
  return elsewhere || World::Get().clock().Seconds() - since_ >= (opens_by_itself_ ? kRestByItself : kRest);
}

void SecondTap::Refused() {
  if (appeared_) Begin();
}

}  // namespace engine
