#pragma once
#include "battle/hero/player_look.h"
#include "battle/hit_flash.h"
#include "engine/motion/effect.h"
#include "engine/widgets/widgets.h"
#include "player/costume/costume_pictures.h"

// How a person holds himself. Turns are in degrees, and forwards above 0.
struct RigPose {
  float step = 0, lift = 0;  // forwards and off the ground, in units
  float facing = 1;          // from 1, forwards, to -1, backwards
  float lean = 0;
  float head = 0;
  float left_leg = 0, right_leg = 0;
  float left_arm = -14, right_arm = 38;
  float blade = 34;  // from upright, whatever the arm does
  float squash = 0;  // lower and wider; below 0 taller
  float roll = 0;    // all of him, around his middle
  float draws = 0;   // the string of his bow, up to 1
};
RigPose Lerp(const RigPose& from, const RigPose& to, float t);

// A person put together from drawings: hair, eyes, top, bottom and weapon can each be changed. He stands on his
// object's place and looks to the right.
class Rigmar_SpriteList : public engine::Component {
 public:
  static Rigmar_SpriteList& Make(engine::Object& parent);

  // By the parts' numbers in the costumes.
  void Put_On_Hair(int number);
  void Put_On_Eyes(int number) { PutOn(Eyes, CostumePicture(Costume_Parts_Type::얼굴, number)); }
  void Put_On_Top(int number);
  void Put_On_Bottom(int number);
  void Put_On_Weapon(int number) { Put_In_Hand(CostumePicture(Costume_Parts_Type::무기, number)); }
  // One that is no costume; a bow looks like `drawn` while he draws it.
  void Put_In_Hand(const engine::Picture& weapon, const engine::Picture& drawn = {});
  void Get_Costume(const Current_Costume& costume);
  void Put_On_Armour(const WornArmour& armour);
  void Set_Effect_Animator(const BladeGlow* glow);  // none without one
  void Wear(const PlayerLook& look);                // all of these

  void Hold(const RigPose& pose);
  static constexpr float kOpen = std::numeric_limits<float>::max();
  float room = kOpen;                    // how far forwards his head may come, in units: he covers nobody's face
  void Spare(const engine::Rect& face);  // in the world: his blade never lies across it; empty for none
  engine::Rect Face() const;             // his eyes, in the world
  void Leave();                          // from how he stands now he passes over to what he holds next
  float easing = 0;                      // seconds that this takes
  void Flash(float seconds) { flash_.Begin(seconds); }
  void ShowGrey(bool grey, engine::Color shade = {});  // as somebody who isn't there yet, or is beaten
  engine::Vec2 BodyPos() const;                        // in the world
  engine::Object& Figure() const { return *figure_; }  // what hangs on him moves with him

  void Frame() override;

 private:
  enum Part {
    Cape,
    Hair_Back,
    Left_Arm,
    Left_Leg,
    Right_Leg,
    Body,
    Shield,
    Weapon,
    Fist,
    Right_Arm,
    Head,
    Eyes,
    Hair,
    Helmet,
    kParts
  };
  void PutOn(Part part, const engine::Picture& picture);
  float BladeBeside(const RigPose& pose) const;  // the nearest to that of the pose that spares the face

  std::array<engine::Image*, kParts> parts_{};
  std::array<engine::Picture, 2> bow_;  // drawn, too
  RigPose pose_, left_pose_;
  engine::Rect spared_;     // in his own units
  float held_back_ = 0;     // by what stands before him
  float turned_aside_ = 0;  // his blade, in degrees
  double left_at_ = 0;
  engine::Object* shadow_ = nullptr;
  engine::Object* figure_ = nullptr;        // all but the shadow
  std::array<engine::Object*, 2> torso_{};  // what leans, behind the legs and before them
  engine::Object* head_ = nullptr;
  engine::Object* hand_ = nullptr;  // with the blade
  const BladeGlow* glow_ = nullptr;
  engine::Image* light_ = nullptr;
  engine::Object* shed_ = nullptr;  // from the blade
  HitFlash flash_;
  bool is_red_ = false;
};
