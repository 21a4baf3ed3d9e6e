#include "battle/rig.h"

#include "engine/layout.h"
#include "engine/world.h"

using namespace engine;

namespace {

constexpr Vec2 Units(float x, float y) { return Vec2{x, y} * (1 / kPixelsPerUnit); }
constexpr Vec2 kHips = Units(0, 56);
constexpr Vec2 kNeck = Units(0, 64);  // from the hips, as all of the torso

}  // namespace

Rigmar_SpriteList& Rigmar_SpriteList::Make(Object& parent) {
  Rigmar_SpriteList* rig = nullptr;
  const auto add = [&](Object& object, Part part, Vec2 joint) {
    object.NewChild({}, [&](Object& child) {
      child.position = joint;
      rig->parts_[part] = &child.Add<Image>();
    });
  };
  parent.NewChild("rig", [&](Object& object) {
    rig = &object.Add<Rigmar_SpriteList>();
    object.NewChild("shadow", [](Object& child) { child.Add<Image>("battle/shadow", Vec2{1.7f, 0}); });
    rig->torso_[0] = &object.NewChild("back", [&](Object& torso) {
      add(torso, Hair_Back, kNeck + Units(0, 4));
      add(torso, Left_Arm, Units(-25, 58));
    });
    add(object, Left_Leg, Units(-14, 56));
    add(object, Right_Leg, Units(14, 56));
    rig->torso_[1] = &object.NewChild("front", [&](Object& torso) {
      add(torso, Body, {});
      rig->head_ = &torso.NewChild("head", [&](Object& head) {
        head.position = kNeck;
        add(head, Head, {});
        add(head, Eyes, Units(2, 42));
        add(head, Hair, {});
      });
      add(torso, Right_Arm, Units(25, 58));
      rig->parts_[Right_Arm]->object().NewChild("weapon", [&](Object& weapon) {
        weapon.position = Units(0, -42);
        rig->parts_[Weapon] = &weapon.Add<Image>();
      });
    });
    rig->PutOn(Head, "hero/head");
    rig->Put_On_Hair("hero/hair_1?8B5A2B", "hero/hair_1_back?8B5A2B");
    rig->Put_On_Eyes("hero/eyes_1?3A2A4A");
    rig->Put_On_Top("hero/top_1?C8413C,F2C14E", "hero/sleeve_1?C8413C,F2C14E", "hero/sleeve_1?C8413C,F2C14E");
    rig->Put_On_Bottom("hero/leg_1?3E4675,5A3A22", "hero/leg_1?3E4675,5A3A22");
    rig->Put_On_Weapon("hero/sword_1?DCE6F5,F2C14E");
    rig->Hold({});
  });
  return *rig;
}

void Rigmar_SpriteList::PutOn(Part part, const Picture& picture) {
  Image& image = *parts_[part];
  image.Set(picture);
  if (!picture) return;
  // The drawing's own origin is the joint; its y points down.
  const Rect box = picture.Box();
  image.size = Units(box.width, box.height);
  image.pivot = {-box.x / box.width, (box.y + box.height) / box.height};
}

void Rigmar_SpriteList::Put_On_Hair(const Picture& hair, const Picture& back) {
  PutOn(Hair, hair);
  PutOn(Hair_Back, back);
}

void Rigmar_SpriteList::Put_On_Eyes(const Picture& eyes) { PutOn(Eyes, eyes); }

void Rigmar_SpriteList::Put_On_Top(const Picture& body, const Picture& left, const Picture& right) {
  PutOn(Body, body);
  PutOn(Left_Arm, left);
  PutOn(Right_Arm, right);
}

void Rigmar_SpriteList::Put_On_Bottom(const Picture& foot_right, const Picture& foot_left) {
  PutOn(Right_Leg, foot_right);
  PutOn(Left_Leg, foot_left);
}

void Rigmar_SpriteList::Put_On_Weapon(const Picture& weapon) { PutOn(Weapon, weapon); }

void Rigmar_SpriteList::Hold(const RigPose& pose) {
  for (Object* torso : torso_) {
    torso->position = kHips + Vec2{0, pose.lift};
    torso->rotation = -pose.lean;
  }
  head_->rotation = -pose.head;
  parts_[Hair_Back]->object().rotation = -pose.head;
  parts_[Left_Arm]->object().rotation = pose.left_arm;
  parts_[Right_Arm]->object().rotation = pose.right_arm;
  for (const auto& [leg, turn] : {std::pair{Left_Leg, pose.left_leg}, std::pair{Right_Leg, pose.right_leg}}) {
    parts_[leg]->object().rotation = turn;
    parts_[leg]->object().position.y = kHips.y + pose.lift;
  }
}

void Rigmar_SpriteList::Flash(float seconds) { flash_until_ = World::Get().GameTime() + seconds; }

void Rigmar_SpriteList::Frame() {
  if (flash_until_ < 0) return;
  const bool flashes = World::Get().GameTime() < flash_until_;
  for (Image* part : parts_) {
    part->look.tint = flashes ? Color{1, 0.25f, 0.2f, 1} : Color();
    part->look.flash = flashes ? 0.55f : 0;
  }
  if (!flashes) flash_until_ = -1;
}

Vec2 Rigmar_SpriteList::BodyPos() const { return torso_[1]->WorldPosition() + Units(0, 30); }
