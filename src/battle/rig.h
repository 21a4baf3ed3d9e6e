#pragma once
#include "engine/widgets.h"

// How a person holds himself; turns in degrees, forwards above 0.
struct RigPose {
  float lift = 0;  // off the ground, in units
  float lean = 0;
  float head = 0;
  float left_leg = 0, right_leg = 0;
  float left_arm = -14, right_arm = 38;
};

// A person put together from drawings: hair, eyes, top, bottom and weapon can each be changed. He stands on his
// object's place and looks to the right.
class Rigmar_SpriteList : public engine::Component {
 public:
  static Rigmar_SpriteList& Make(engine::Object& parent);

  void Put_On_Hair(const engine::Picture& hair, const engine::Picture& back);
  void Put_On_Eyes(const engine::Picture& eyes);
  void Put_On_Top(const engine::Picture& body, const engine::Picture& left, const engine::Picture& right);
  void Put_On_Bottom(const engine::Picture& foot_right, const engine::Picture& foot_left);
  void Put_On_Weapon(const engine::Picture& weapon);

  void Hold(const RigPose& pose);
  void Flash(float seconds);     // red
  engine::Vec2 BodyPos() const;  // in the world

  void Frame() override;

 private:
  enum Part { Hair_Back, Left_Arm, Left_Leg, Right_Leg, Body, Head, Eyes, Hair, Weapon, Right_Arm, kParts };
  void PutOn(Part part, const engine::Picture& picture);

  std::array<engine::Image*, kParts> parts_{};
  std::array<engine::Object*, 2> torso_{};  // what leans, behind the legs and before them
  engine::Object* head_ = nullptr;
  double flash_until_ = -1;
};
