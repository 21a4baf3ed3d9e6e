#pragma once
#include "engine/objects/object.h"

namespace engine {

// Beside a widget whose tap can't be taken back, above all one that pays. What has just come under the finger, because
// it appeared there or because it offers something else now, takes no tap for a moment: that one was meant for what the
// player saw before. On a window that has opened by itself it holds for all that lies there, and for a tap from
// anywhere.
class SecondTap : public Component {
 public:
  static constexpr double kRest = 0.4, kRestByItself = 0.6;  // seconds
  explicit SecondTap(bool opens_by_itself = false) : opens_by_itself_(opens_by_itself) {}

  // Something that lay over others has gone by itself. What he does in the next moment was meant for that, so it does
  // nothing below.
  static void Uncovered();

  // What refuses a tap on this widget now, or without a point a key: its own or that of what it lies on.
  static SecondTap* Against(const Object& widget, std::optional<Vec2> point = {});

  void Shown() override;
  void OfferChanged();
  void Refused();  // who goes on tapping hasn't seen yet what appeared there

  // Runs each click of a button, and each step of a hold.
  std::function<void(const std::function<void()>& step)> around;

 private:
  void Begin();
  bool Takes(std::optional<Vec2> point) const;
  bool opens_by_itself_;  // so the finger may be on its way from anywhere
  Vec2 finger_;
  double since_ = -kRestByItself;
  bool appeared_ = false;
};

}  // namespace engine
