/*
 * Builds a hero from drawings that turn at their joints, dresses him and holds him in a pose. Make
 * sets up the tree of objects once; dressing exchanges pictures in it, and Hold turns its joints
 * to a RigPose. After Leave, the following Hold calls ease over from the pose he was last in. Hold
 * also keeps him within `room` and turns his blade away from the area given to Spare; how far he
 * is held back and turned aside is remembered between frames. Frame slowly gives back the room and
 * shows the flash of a hit.
 */
#include "battle/hero/rig.h"

#include "engine/objects/world.h"
#include "engine/widgets/layout.h"

using namespace engine;

namespace {

constexpr Vec2 Units(float x, float y) { return Vec2{x, y} * (1 / kPixelsPerUnit); }
constexpr Vec2 kHips = Units(0, 56), kMiddle = Units(0, 100);
constexpr Vec2 kNeck = Units(0, 64);  // from the hips, as all of the torso
constexpr Vec2 kLeftShoulder = Units(-25, 58), kRightShoulder = Units(25, 58);
constexpr float kNarrowest = 0.85f;  // of a turn, which jumps over what would squeeze him to a sliver

constexpr float kBeforeCompanions = 0.5f;  // the least step that leaves his mercenary's face free

// How far forwards his head reaches.
float FrontOf(const RigPose& pose) {
  constexpr float kFace = 42 / kPixelsPerUnit, kHalfHead = 54 / kPixelsPerUnit;
  const auto forwards = [](float degrees) { return std::sin(degrees * std::numbers::pi_v<float> / 180); };
  // Each turn adds its lever times its sine: the neck is 20 pixels above the middle for the roll
  // and 64 above the hips for the lean. A lean of 30 degrees alone brings 32 pixels at the neck
  // and 21 at the face.
  const float leans = (kHips + kNeck - kMiddle).y * forwards(pose.roll) + kNeck.y * forwards(pose.lean) +
                      kFace * forwards(pose.roll + pose.lean + pose.head);
  return pose.step + (pose.facing < 0 ? -leans : leans) + kHalfHead;
}

}  // namespace

// Mixes a pose as a plain row of floats, so a new float in RigPose is mixed without a change here.
// A member of another type would be read as a float and spoiled.
RigPose Lerp(const RigPose& from, const RigPose& to, float t) {
  using Values = std::array<float, sizeof(RigPose) / sizeof(float)>;
  Values values = std::bit_cast<Values>(from);
  const Values ends = std::bit_cast<Values>(to);
  for (size_t i = 0; i < values.size(); ++i) values[i] = std::lerp(values[i], ends[i], t);
  return std::bit_cast<RigPose>(values);
}

Rigmar_SpriteList& Rigmar_SpriteList::Make(Object& parent) {
  return parent.NewChild<Rigmar_SpriteList>("rig", [](Object& object, Rigmar_SpriteList& rig) {
    const auto add = [&](Object& in, Part part, Vec2 joint) {
      in.NewChild({}, [&](Object& child) {
        child.position = joint;
        rig.parts_[part] = &child.Add<Image>();
      });
    };
    rig.shadow_ = &object.NewChild("shadow", [](Object& child) { child.Add<Image>("battle/shadow", Vec2{1.7f, 0}); });
    rig.figure_ = &object.NewChild("figure", [&](Object& figure) {
      // The torso consists of two objects, so that the legs can lie between its back and its
      // front. Both hang at the hips, and Hold must turn them alike.
      rig.torso_[0] = &figure.NewChild("back", [&](Object& torso) {
        torso.position = kHips;
        add(torso, Cape, kNeck);
        add(torso, Hair_Back, kNeck + Units(0, 4));
        add(torso, Shield, {});  // behind his sleeve, so that all of his costume is seen
        add(torso, Left_Arm, kLeftShoulder);
      });
      add(figure, Left_Leg, Units(-14, 56));
      add(figure, Right_Leg, Units(14, 56));
      rig.torso_[1] = &figure.NewChild("front", [&](Object& torso) {
        torso.position = kHips;
        add(torso, Body, {});
        add(torso, Right_Arm, kRightShoulder);
        rig.hand_ = &rig.parts_[Right_Arm]->object().NewChild("hand", [&](Object& hand) {
          hand.position = Units(0, -42);
          hand.NewChild("light", [&](Object& light) {
            light.position = Units(0, 62);
            rig.light_ = &light.Add<Image>(Picture(), Units(84, 170));
          });
          add(hand, Weapon, {});
          add(hand, Fist, {});
          rig.shed_ = &hand.NewChild("shed", [](Object& shed) { shed.position = Units(0, 62); });
        });
        // Whatever the arms do, they pass behind his face.
        rig.head_ = &torso.NewChild("head", [&](Object& head) {
          head.position = kNeck;
          add(head, Head, {});
          add(head, Eyes, Units(2, 42));
          add(head, Hair, {});
          add(head, Helmet, {});
        });
      });
    });
    rig.PutOn(Head, "hero/head");
    rig.PutOn(Fist, "hero/fist");
    rig.Get_Costume({});
    rig.Hold({});
  });
}

void Rigmar_SpriteList::PutOn(Part part, const Picture& picture) {
  Image& image = *parts_[part];
  image.Set(picture);
  // An empty picture keeps the old size and pivot, as it has no box to divide by.
  if (!picture) return;
  // The drawing's own origin is the joint; its y points down.
  const Rect box = picture.Box();
  image.size = Units(box.width, box.height);
  // A box from -20 to 20 across and from -80 to 20 down gives 0.5 and 0.2: the joint lies a fifth
  // above the lower edge.
  image.pivot = {-box.x / box.width, (box.y + box.height) / box.height};
}

void Rigmar_SpriteList::Put_On_Hair(int number) {
  PutOn(Hair, CostumePicture(Costume_Parts_Type::머리, number));
  PutOn(Hair_Back, HairBackPicture(number));
  const bool covers_eyes = std::ranges::find(Costume::DollType_HairNum, number) != Costume::DollType_HairNum.end();
  for (const Part part : {covers_eyes ? Hair : Eyes, Helmet}) parts_[part]->object().ToFront();
}

void Rigmar_SpriteList::Put_On_Top(int number) {
  PutOn(Body, CostumePicture(Costume_Parts_Type::상의, number));
  for (const Part arm : {Left_Arm, Right_Arm}) PutOn(arm, SleevePicture(number));
}

void Rigmar_SpriteList::Put_On_Bottom(int number) {
  for (const Part leg : {Left_Leg, Right_Leg}) PutOn(leg, CostumePicture(Costume_Parts_Type::하의, number));
}

void Rigmar_SpriteList::Get_Costume(const Current_Costume& costume) {
  Put_On_Hair(costume.Hair_Num);
  Put_On_Eyes(costume.Eyes_Num);
  Put_On_Top(costume.Top_Num);
  Put_On_Bottom(costume.Bottom_Num);
  Put_On_Weapon(costume.Weapon_Num);
  // Only shown or hidden here, so the helmet's picture can be set before or after the costume.
  parts_[Helmet]->object().Show(costume.HasOwnHair());
}

void Rigmar_SpriteList::Put_In_Hand(const Picture& weapon, const Picture& drawn) {
  PutOn(Weapon, weapon);
  bow_ = {weapon, drawn};
  hand_->Show(static_cast<bool>(weapon));  // an empty one doesn't glow
}

void Rigmar_SpriteList::Put_On_Armour(const WornArmour& armour) {
  PutOn(Shield, armour.shield);
  PutOn(Helmet, armour.helmet);
}

void Rigmar_SpriteList::Set_Effect_Animator(const BladeGlow* glow) {
  // Compared by address, so the effect isn't started anew when only the clothes change. A glow
  // must therefore keep its address, as those of the table by step do.
  if (std::exchange(glow_, glow) == glow) return;
  shed_->DestroyChildren();
  light_->Set(glow ? "effects/glow" : Picture());
  if (!glow) return;
  light_->look.tint = glow->light;
  shed_->NewChild("things").Add<Effect>(glow->things);
}

void Rigmar_SpriteList::Wear(const PlayerLook& look) {
  Get_Costume(look.costume);
  Put_On_Armour(look.armour);
  PutOn(Cape, look.Cape());
  Set_Effect_Animator(look.Glow());
}

void Rigmar_SpriteList::Leave() {
  // `pose_` is the mixed pose, so leaving in the middle of an easing goes on from there without a
  // jump.
  left_pose_ = pose_;
  left_at_ = World::Get().GameTime();
}

void Rigmar_SpriteList::Spare(const Rect& face) {
  // The area is converted into the rig's own coordinates once, so it has to be given again when
  // the rig's object or the face moves. A mirrored rig swaps left and right, which the smaller x
  // and the absolute width make up for.
  const Matrix place = object().WorldMatrix();
  const Vec2 from = place.Back({face.x, face.y}), to = place.Back({face.x + face.width, face.y + face.height});
  spared_ = {std::min(from.x, to.x), from.y, std::abs(to.x - from.x), to.y - from.y};
}

Rect Rigmar_SpriteList::Face() const { return parts_[Eyes]->Bounds(); }

float Rigmar_SpriteList::BladeBeside(const RigPose& pose) const {
  const Image& weapon = *parts_[Weapon];
  const float length = weapon.size.y * (1 - weapon.pivot.y);
  // Worked out from the joints as they stand now. Hold must have set the figure, the torso and the
  // arm before it asks.
  Vec2 hand =
      figure_->LocalMatrix() * torso_[1]->LocalMatrix() * parts_[Right_Arm]->object().LocalMatrix() * hand_->position;
  Vec2 low{spared_.x, spared_.y}, high = low + spared_.Size();
  if (pose.facing < 0) {
    hand.x = -hand.x;
    // Mirrors the area so that forwards is always towards larger x: 1 to 3 becomes -3 to -1.
    low.x = std::exchange(high.x, -low.x) * -1;
  }
  const Vec2 way = Vec2{std::clamp(hand.x, low.x, high.x), std::clamp(hand.y, low.y, high.y)} - hand;
  // Nothing is in the way when the nearest point of the area isn't in front of the hand or lies
  // further off than the blade is long.
  if (way.x <= 0 || std::hypot(way.x, way.y) > length) return pose.blade;
  const auto towards = [&](float x, float y) {
    return std::atan2(x - hand.x, y - hand.y) * 180 / std::numbers::pi_v<float>;
  };
  // Angles count from straight up, with 90 forwards. Between `above` and `below` the blade would
  // cross the area, so it goes to the nearer edge: with 60 and 100, a blade at 70 goes to 60 and
  // one at 85 to 100.
  const float above = std::min(towards(low.x, high.y), towards(high.x, high.y));
  const float below = std::max(towards(low.x, low.y), towards(high.x, low.y));
  if (pose.blade <= above || pose.blade >= below) return pose.blade;
  return pose.blade - above < below - pose.blade ? above : below;
}

void Rigmar_SpriteList::Hold(const RigPose& asked) {
  const auto eased = easing > 0 ? static_cast<float>(World::Get().GameTime() - left_at_) / easing : 1;
  // Stored before the corrections below, so that they don't get into the pose from which Leave
  // eases.
  pose_ = eased < 1 ? Lerp(left_pose_, asked, eased) : asked;
  RigPose pose = pose_;
  // Grows at once when he would reach beyond `room`; only Frame lets it shrink. Held back by 0.5,
  // a step of 2 becomes 1.5, while a step of 0.2 stays as it is.
  held_back_ = std::max(held_back_, FrontOf(pose) - room);
  pose.step = std::max(pose.step - held_back_, std::min(pose.step, kBeforeCompanions));
  shadow_->position.x = pose.step;
  shadow_->scale = Vec2{1, 1} * (1 / (1 + 0.4f * std::max(pose.lift, 0.f)));
  // The figure turns about its origin at the feet. This shift puts its middle back in place, so
  // that he rolls around the middle instead.
  figure_->position = Vec2{pose.step, pose.lift} + kMiddle - Matrix::Turn(-pose.roll) * kMiddle;
  figure_->rotation = -pose.roll;
  const float facing = std::copysign(std::max(std::abs(pose.facing), kNarrowest), pose.facing);
  figure_->scale = {facing * (1 + pose.squash), 1 - pose.squash};
  for (Object* torso : torso_) torso->rotation = -pose.lean;
  head_->rotation = -pose.head;
  // The back hair hangs at the back torso and not at the head, so it has to be turned along.
  parts_[Hair_Back]->object().rotation = -pose.head;
  parts_[Left_Leg]->object().rotation = pose.left_leg;
  parts_[Right_Leg]->object().rotation = pose.right_leg;
  parts_[Left_Arm]->object().rotation = pose.left_arm;
  // The shield hangs at the torso too. Its place is carried around the shoulder with the left arm,
  // but it tilts only half as far.
  parts_[Shield]->object().position = kLeftShoulder + Matrix::Turn(pose.left_arm) * Units(-16, -40);
  parts_[Shield]->object().rotation = 0.5f * pose.left_arm;
  parts_[Right_Arm]->object().rotation = pose.right_arm;
  // He strikes above or below the face, and crosses it in no time.
  constexpr float kTurns = 1500;  // degrees a second
  const float aside = spared_.IsEmpty() ? 0 : BladeBeside(pose) - pose.blade;
  const float most = kTurns * World::Get().DeltaTime();
  // Followed at a limited speed, 25 degrees in a frame of 1/60 second, also on the way back to 0
  // when there is nothing to spare.
  turned_aside_ += std::clamp(aside - turned_aside_, -most, most);
  constexpr float kDrawn = 0.1f;
  if (const Picture& bow = bow_[pose.draws > kDrawn ? 1 : 0]; bow_[1] && parts_[Weapon]->Get() != bow) {
    PutOn(Weapon, bow);
  }
  // Takes back the turns of torso and arm, which the hand inherits. The blade's angle thus counts
  // from the figure's upright, however the arm is held.
  hand_->rotation = pose.lean - pose.right_arm - pose.blade - turned_aside_;
}

void Rigmar_SpriteList::ShowGrey(bool grey, Color shade) {
  for (Image* part : parts_) {
    part->look.grey = grey;
    part->look.tint = shade;
  }
}

void Rigmar_SpriteList::Frame() {
  constexpr float kSpeed = 5;
  held_back_ = std::max(held_back_ - kSpeed * World::Get().DeltaTime(), 0.f);
  const bool flashes = flash_.IsOn();
  // The looks are written only in the frame in which a flash begins or ends. Grey isn't touched.
  if (flashes == std::exchange(is_red_, flashes)) return;
  const PictureLook look = flashes ? HitFlash::kLook : PictureLook();
  for (Image* part : parts_) {
    part->look.tint = look.tint;
    part->look.flash = look.flash;
  }
}

// The 30 pixels are added in the world, so this point stays straight above the hips when he leans.
Vec2 Rigmar_SpriteList::BodyPos() const { return torso_[1]->WorldPosition() + Units(0, 30); }
