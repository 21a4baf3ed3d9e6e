#include "engine/widgets/second_tap.h"

#include "engine/objects/world.h"
#include "engine/widgets/widgets.h"

namespace engine {

constexpr double kRest = 0.45, kRestByItself = 0.6;  // seconds

// In what he could see. The time that a slow machine takes to make a window doesn't count.
static double Now() { return static_cast<double>(World::Get().FrameCount()) * kFrameTime; }

// What it says, unless that is a price or a count, which rises with each tap.
static std::string OfferOf(const TouchTarget* target) {
  if (!target || !target->IsShown()) return "gone";
  const auto* button = dynamic_cast<const Button*>(target);
  const std::string words = button && button->label ? button->label->Get() : "";
  return std::ranges::any_of(words, [](char c) { return c >= '0' && c <= '9'; }) ? "" : words;
}

SecondTap& SecondTap::Get() {
  Object& all = World::Get().Kept();
  SecondTap* one = all.Get<SecondTap>();
  return one ? *one : all.Add<SecondTap>();
}

void SecondTap::Follows(TouchTarget* target, Vec2 place) {
  SecondTap& own = Get();
  own.target_ = target;
  own.place_ = place;
  own.offer_ = OfferOf(target);
  own.changed_ = false;
  own.since_ = Now();
}

void SecondTap::LateFrame() {
  const std::string before = std::exchange(offer_, OfferOf(target_.Get()));
  if (offer_ == before) return;
  changed_ = true;
  since_ = Now();
}

bool SecondTap::Rests(std::optional<Vec2> place) {
  constexpr float kSamePlace = 60;
  SecondTap& own = Get();
  own.LateFrame();  // something may have changed since
  if (Now() < own.all_rest_until_) return true;
  if (Now() >= own.since_ + kRest || (place && (*place - own.place_).Length() > kSamePlace)) return false;
  return own.changed_ || !IsOn(own.target_.Get(), own.place_);
}

void SecondTap::ByItself() { Get().all_rest_until_ = Now() + kRestByItself; }

void SecondTap::OfferChanged(const TouchTarget& target) {
  if (Get().target_ == &target) Get().offer_ = "another";
}

}  // namespace engine
