#pragma once
#include "engine/widgets/touch.h"

namespace engine {

// One tap, one deed. What a player does is meant for what he has seen. So when something else has come under his
// finger, taps near there and all keys rest for a moment; when a window has come or gone by itself, all taps do, for
// the finger may be on its way from anywhere. The moment ends at its time, however often he taps.
class SecondTap : public Component {
 public:
  // Whether a tap there rests now, or without a place a key.
  static bool Rests(std::optional<Vec2> place = {});
  // He taps this, or presses it by a key: what follows soon is for the same, or does nothing. Without a place he begins
  // anew.
  static void Follows(TouchTarget* target = nullptr, Vec2 place = {-1000, -1000});

  static void ByItself();                               // a window has come or gone so
  static void OfferChanged(const TouchTarget& target);  // to something that its label doesn't say

  void LateFrame() override;

 private:
  static SecondTap& Get();
  Vec2 place_;
  Ref<TouchTarget> target_;
  std::string offer_ = "gone";
  bool changed_ = false;
  double since_ = -1, all_rest_until_ = 0;
};

// Whether a finger there touches it, or without a target nothing.
bool IsOn(const TouchTarget* target, Vec2 place);

// Beside a button: it runs each click, and each step of a hold.
struct ClickRunner : Component {
  virtual void Run(const std::function<void()>& step) = 0;
};

}  // namespace engine
