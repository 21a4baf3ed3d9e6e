#pragma once
#include "battle/hero/player_figure.h"

// The two lower halves of the screen, with their arrows. A finger that slides across changes from one to the other, and
// letting go anywhere frees both. The arrow keys hold them too.
class Pads : public engine::TouchTarget {
 public:
  int Direction() const { return direction_; }  // -1 left, 1 right, 0 none

  void Pressed(engine::Vec2 point) override { Dragged(point); }
  void Dragged(engine::Vec2 point) override { Hold(point.x < engine::kScreen.x / 2 ? -1 : 1); }
  void Released(bool) override { Hold(0); }
  void Cancelled() override { Hold(0); }
  bool Steers() const override { return true; }
  void Frame() override;

  engine::Part<engine::Panel> LeftInput, RightInput;

 private:
  void Hold(int direction);
  int direction_ = 0, steered_ = 0;
};
Pads* WalkingPads(engine::Ui& ui);

// The hero without his weapon, who walks left and right by the pads.
class PadWalker : public engine::Component {
 public:
  struct Gait {
    float PlayerSpeed;  // units a second
    float PlayerSize;
    float reach;  // to either side of his parent's place
  };
  static PadWalker& Make(engine::Object& parent, const Gait& gait);

  float X() const { return object().position.x; }
  void End(RigPose (*move)(float share));  // he heeds the pads no more
  void Frame() override;

  engine::Ref<Pads> pads;  // without them he stands
  engine::Part<PlayerFigure> figure;

 private:
  Gait gait_{};
  bool ended_ = false;
};

// The hero's stunned move on the spot: that of a fight is a step ahead.
RigPose DazedPose(float share);
