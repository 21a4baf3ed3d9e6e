#include "events/minigames/war/battle_view.h"

#include "battle/hero/hero_moves.h"
#include "battle/hero/swings.h"
#include "battle/keep_apart.h"
#include "events/minigames/game_screens.h"
#include "events/minigames/war/unit_sounds.h"
#include "shell/damage_text.h"
#include "shell/sound_manager.h"

using namespace engine;
using namespace 승부맞추기;

namespace {

constexpr Vec2 kChest{0, 1.4f}, kBar{0, 3.5f};
constexpr Vec2 kHead{2.1f, 2.2f}, kField{4.3f, 4.9f};  // the room that each needs, and half of what they have

struct UnitLook {
  int hair, eyes;
  std::array<int, 2> tops;  // the same cut in blue and in red
  const char *hat, *weapon;
  int sword;  // in place of the weapon
  Swing swing;
  uint32_t color;
  Stroke hit;  // on whom he strikes
};
// clang-format off
const UnitLook& LookOf(Kind kind) {
  using enum Swing::From;
  using enum Swing::To;
  static constexpr UnitLook kLooks[]{
    /* 격투가 */ {2, 2, {41, 35}, "band?F4F0E0", "", 0, {Chest, Push, .blows = 2}, 0xffb84a, {"fist", Way::Thrust, 1.1f}},
    /* 마검사 */ {6, 0, {51, 45}, "band?B070F0", "", 19, {Back, Across}, 0xb070f0, {"moon", Way::Pass, 1.3f}},
    /* 암살자 */ {2, 3, {51, 45}, "hood?34304A", "", 22, {Side, Rake, .blows = 2}, 0x50e090, {"line", Way::Thrust, 1.1f, {}, 0, 2, 90}},
    /* 마법사 */ {1, 2, {56, 50}, "hat?48B8C8", "mercenaries/staff?8A5A30,7AF0E0", 0, {Chest, Push, .reach = 0}, 0x7af0e0, {"shine", Way::Grow, 1.4f}},
    /* 광전사 */ {3, 4, {41, 35}, "horns?9A6A3C", "mercenaries/axe?C8CCD8,6A4A2A", 0, {Sky, Down, .leap = 0.4f}, 0xff5a4a, {"cut", Way::Sweep, 1.5f, {}, -75}},
    /* 마도사 */ {6, 1, {56, 50}, "hood?8A4AC8", "mercenaries/book?6A3AB0,FFD75A", 0, {Knee, Raise, .reach = 0}, 0xffe04a, {"bolt", Way::Fall, 0.65f}},
    /* 창기사 */ {0, 2, {1, 55}, "helm?C0C8DC", "mercenaries/spear?DCE6F5,8A5A30", 0, {Hip, Thrust}, 0xdce6f5, {"spear", Way::Thrust, 1.2f}},
    /* 용기사 */ {2, 3, {1, 55}, "horns?3E9A5A", "mercenaries/spear?FFB04A,2E5A3A", 0, {Back, Across, .spins = true}, 0xff7a30, {"fire", Way::Rise, 1.3f, kFeet}},
    /* 성기사 */ {1, 0, {1, 55}, "helm?FFD75A", "mercenaries/hammer?FFE9A0,B8862A", 0, {Shoulder, Ground}, 0xffd75a, {"blast", Way::Grow, 1.1f}},
    /* 마녀   */ {5, 1, {46, 40}, "hat?34284A", "mercenaries/wand?FF7AC8,FFE0EC", 0, {Side, Push, .reach = 0}, 0xff7ac8, {"coil", Way::Whirl, 1.1f}},
    /* 루크   */ {0, 2, {6, 0}, "turret?A8A4B8", "mercenaries/bow?9A6A3C,F4F0E0", 0, {Bow, Shot, .reach = 0}, 0xf4f0e0, {"arrow", Way::Thrust, 1.1f}},
  };
  return kLooks[std::to_underlying(kind)];
}
// clang-format on

Rigmar_SpriteList& Dress(Object& ground, const Unit_FSM& unit) {
  const UnitLook& look = LookOf(unit.kind);
  Rigmar_SpriteList& rig = Rigmar_SpriteList::Make(ground);
  rig.Get_Costume({.Hair_Num = look.hair,
                   .Eyes_Num = look.eyes,
                   .Top_Num = look.tops[std::to_underlying(unit.Myteam)],
                   .Weapon_Num = look.sword});
  if (look.sword == 0) rig.Put_In_Hand(look.weapon);
  Image& disc = *rig.object().GetBelow<Image>(true);  // his shadow
  disc.Set("minigames/disc");
  disc.size = {2.3f, 0.8f};
  disc.look.tint = TeamColor(unit.Myteam);
  rig.object().Visit([&](Object& part) {
    if (part.name != "head") return true;
    // A hat's drawing is as wide as high, around the top of the head.
    part.NewChild<Image>(
        "hat", [](Object& hat, Image&) { hat.position.y = 1.35f; }, Picture(Format("minigames/{0}", look.hat)),
        Vec2{2.7f, 2.7f});
    return false;
  });
  return rig;
}

RigPose PoseOf(const Unit_FSM& unit, bool won, float time) {
  const float phase = time + unit.place.y * 0.37f + 10;  // so that they don't move as one
  if (unit.state == UnitState::Run) return RunPose(std::fmod(phase * unit.MoveSpeed, 1.f));
  if (unit.state == UnitState::Idle)
    return won ? VictoryPose(std::fmod(phase * 1.4f, 1.f)) : RestingPose(std::fmod(phase / 2, 1.f));
  RigPose pose = SwingPose(LookOf(unit.kind).swing, std::min(unit.since_swing * kBlow / Battle::kBlowAfter, 1.f));
  pose.step -= 1;  // a hero's strikes begin a step ahead
  return pose;
}

}  // namespace

BattleView& BattleView::Make(Object& parent) {
  Object& ground = parent.NewChild("units");
  return parent.NewChild<BattleView>("battle", [&](Object& object, BattleView& view) {
    object.SetOrder(Layer::Unit, 2000);
    view.ground_ = &ground;
  });
}

Rigmar_SpriteList& BattleView::FigureOf(const Unit& unit) const { return *figures_.at(IndexOf(unit)); }

Vec2 BattleView::ChestOf(const Unit& unit) const { return stands_.at(IndexOf(unit)) + kChest * size_; }

// Each follows his place in the battle, where many meet in one spot, and gives way to the others.
void BattleView::StandApart() {
  constexpr float kFollows = 8;  // a second
  constexpr int kPasses = 8;
  const Vec2 room = kHead * (size_ * apart_);
  const std::vector<Unit>& units = battle_->units;
  for (size_t i = 0; i < units.size(); ++i) {
    stands_[i] = Lerp(stands_[i], Seen(units[i].place), std::min(kFollows * World::Get().DeltaTime(), 1.f));
  }
  std::vector<Vec2*> living;
  for (const Unit& unit : units) {
    if (unit.IsAlive()) living.push_back(&stands_[IndexOf(unit)]);
  }
  for (int pass = 0; pass < kPasses; ++pass) {
    KeepApart(living, room);
    for (Vec2* stand : living) {
      *stand = {std::clamp(stand->x, -kField.x, kField.x), std::clamp(stand->y, -kField.y, kField.y)};
    }
  }
}

// He keeps to his half of the way to whoever stands before him, and his weapon, which may end in an orb, passes beside
// the nearest face.
void BattleView::SpareFaces(const Unit& unit) const {
  constexpr float kLunge = 1.3f;  // where nobody does
  constexpr Vec2 kHandBelowFace{0.5f, -0.7f};
  const float orb = 0.4f * size_;
  Rigmar_SpriteList& figure = FigureOf(unit);
  figure.room = kLunge;
  Rect face;
  float least = std::numeric_limits<float>::max();
  for (const Unit& other : battle_->units) {
    const Vec2 way = (stands_[IndexOf(other)] - stands_[IndexOf(unit)]) * (1 / size_);
    const float ahead = way.x * unit.facing;
    if (!other.IsAlive() || ahead <= 0) continue;
    if (std::abs(way.y) < kHead.y) figure.room = std::min(figure.room, ahead / 2);
    const float from_hand = (Vec2{ahead, way.y} - kHandBelowFace).Length();
    if (way.y < 0 || from_hand >= least) continue;  // who stands further in front isn't covered
    least = from_hand;
    const Rect eyes = FigureOf(other).Face();
    face = {eyes.x - orb, eyes.y - orb, eyes.width + 2 * orb, eyes.height + 2 * orb};
  }
  figure.Spare(face);
}

void BattleView::Show(Battle& battle) {
  constexpr float kDepth = 9, kMostSpread = 1.5f;  // of the field
  constexpr float kTaken = 0.6f, kMostApart = 1.35f;
  battle_ = &battle;
  float last = 0;  // row
  for (const Unit& unit : battle.units) last = std::max(last, 2 * std::abs(unit.place.y));
  spread_ = std::clamp(kDepth / std::max(last, 1.f), 1.f, kMostSpread);
  size_ = std::min(0.06f + 0.56f * spread_, 0.76f);
  const float needed = static_cast<float>(battle.units.size()) * kHead.x * kHead.y * size_ * size_;
  apart_ = std::clamp(std::sqrt(kTaken * 4 * kField.x * kField.y / needed), 1.f, kMostApart);
  picked.reset();
  ground_->DestroyChildren();
  figures_.clear();
  stands_.clear();
  flashes_.clear();
  for (const Unit& unit : battle.units) {
    figures_.push_back(&Dress(*ground_, unit));
    stands_.push_back(Seen(unit.place));
  }
  follows_.clear();
  follows_.push_back(battle.Struck.Follow([this](const Unit& unit, Wound wound) { ShowWound(unit, wound); }));
  follows_.push_back(battle.Died.Follow([this](const Unit& unit) {
    FigureOf(unit).object().Hide();
    flashes_.push_back({"effects/smoke?FFFFFF", ChestOf(unit), {}, 1.9f, 0.7f});
  }));
  follows_.push_back(battle.Swung.Follow([this](const Unit& unit) {
    PlayBlow(unit.kind);
    if (unit.blow == 승부맞추기::Blow::Area)
      flashes_.push_back({"effects/ring", stands_[IndexOf(unit)], theme::kOrange, 2 * Battle::kAreaRadius, 0.35f});
    if (unit.blow == 승부맞추기::Blow::Everyone)
      flashes_.push_back({"effects/ring", ChestOf(unit), theme::kViolet, 2.5f, 0.4f});
  }));
  follows_.push_back(battle.Strengthened.Follow([this](const Unit& unit) {
    const Special skill = battle_->SkillOf(unit.Myteam);
    const bool heals = skill == Special::지속체력회복, hastens = skill == Special::공격속도증가;
    const Color color = heals ? theme::kGreen : hastens ? theme::kYellow : theme::kRed;
    const std::string sign = heals ? Format("+{0}", AmountOf(skill)) : hastens ? "⚡" : "💢";
    flashes_.push_back({"effects/aura", ChestOf(unit), color, 1.6f, 0.8f, sign, &unit});
  }));
  LateFrame();
}

void BattleView::ShowWound(const Unit& unit, const Wound& wound) {
  for (Flash& flash : flashes_) {
    if (flash.unit == &unit && !flash.picture) flash.number.clear();  // one at a time
  }
  if (wound.missed) return flashes_.push_back({{}, ChestOf(unit), theme::kSoft, 1, 0.6f, "Miss", &unit});
  const Color color = wound.critical ? theme::kYellow : wound.attribute == 속성::마법 ? theme::kViolet : theme::kWhite;
  flashes_.push_back({{}, ChestOf(unit), color, 1, 0.5f, std::to_string(wound.damage), &unit});
  const UnitLook& striker = LookOf(wound.from->kind);
  hits_.push_back({{striker.hit, striker.color}, ChestOf(unit), wound.critical ? 1.3f : 1.f, wound.from->facing});
  FigureOf(unit).Flash(0.08f);
  SoundManager::Effect_Play(Player_Type::피해입음);
}

void BattleView::LateFrame() {
  if (!battle_) return;
  StandApart();
  for (Flash& flash : flashes_) {
    if (flash.unit) flash.place = ChestOf(*flash.unit);
  }
  const auto time = static_cast<float>(std::fmod(World::Get().GameTime(), 3600));
  for (const Unit& unit : battle_->units) {
    if (!unit.IsAlive()) continue;
    Rigmar_SpriteList& figure = FigureOf(unit);
    figure.object().position = stands_[IndexOf(unit)];
    figure.object().scale = {unit.facing * size_, size_};
    figure.object().SetOrder(Layer::Unit, static_cast<int>(-figure.object().position.y * 100));
    SpareFaces(unit);
    figure.Hold(PoseOf(unit, battle_->beaten.has_value(), time));
  }
  constexpr float kLongest = 0.5f;
  std::erase_if(hits_, [](Hit& hit) { return (hit.age += World::Get().DeltaTime()) >= kLongest; });
  std::erase_if(flashes_, [](Flash& flash) { return (flash.age += World::Get().DeltaTime()) >= flash.seconds; });
}

void BattleView::DrawBar(Painter& painter, const Matrix& matrix, const Unit& unit) const {
  constexpr Vec2 kSize{44, 7};
  const Matrix bar = matrix * Matrix::Move(stands_[IndexOf(unit)] + kBar * size_) *
                     Matrix::Scale({1 / kPixelsPerUnit, -1 / kPixelsPerUnit}) * Matrix::Move(kSize * -0.5f);
  const Color frame = picked == unit.Myteam ? theme::kYellow : theme::kInk, fill = TeamColor(unit.Myteam);
  painter.Draw(PanelLook{.top = theme::kInk, .bottom = theme::kInk, .border = frame, .border_width = 2, .radius = 4},
               bar * Matrix::Move({-2, -2}), kSize + Vec2{4, 4});
  painter.Draw(PanelLook{.top = fill, .bottom = fill}, bar,
               {kSize.x * static_cast<float>(unit.Health) / static_cast<float>(unit.HP), kSize.y});
  static const Picture kAttributes[]{"⚔️", "🔮"};
  painter.Draw(kAttributes[std::to_underlying(unit.공격속성)], bar * Matrix::Move({-24, -7}), {22, 22});
}

void BattleView::Draw(Painter& painter, const Matrix& matrix, float) {
  if (!battle_) return;
  for (const Unit& unit : battle_->units) {
    if (unit.IsAlive()) DrawBar(painter, matrix, unit);
  }
  for (const Missile& missile : battle_->missiles) {
    const Vec2 way = Seen(missile.Enemy->place - missile.place);
    const float turn = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    const bool magic = missile.from->공격속성 == 속성::마법;
    DrawAt(painter, matrix, magic ? "minigames/bolt" : "minigames/shaft",
           Seen(missile.place - missile.Enemy->place) + ChestOf(*missile.Enemy), {0.9f, 0.45f}, {}, turn);
  }
  for (const Hit& hit : hits_) {
    hit.stroke.Draw(painter, matrix * Matrix::Move(hit.place) * Matrix::Scale({hit.facing * size_, size_}), hit.age,
                    hit.size, 1, true);
  }
  const bool numbers_shown = World::Get().camera.groups >> kDamageTextGroup & 1;  // an option of the player's
  for (const Flash& flash : flashes_) {
    const float share = flash.age / flash.seconds, size = flash.size * (0.4f + 0.6f * std::sqrt(share));
    if (flash.picture)
      DrawAt(painter, matrix, flash.picture, flash.place, {size, size}, {.tint = flash.color.WithAlpha(1 - share)});
    if (flash.number.empty() || !numbers_shown) continue;
    const auto text = LayOutText(flash.number, theme::Sized(theme::kOutside, 24));
    const Vec2 from_bar = flash.picture ? Vec2{0, 0.3f} : Vec2{0.6f, 0};
    const Matrix at = matrix * Matrix::Move(flash.place + (kBar - kChest) * size_ + from_bar + Vec2{0, 0.25f * share}) *
                      Matrix::Scale({1 / kPixelsPerUnit, -1 / kPixelsPerUnit});
    painter.Draw(*text, at * Matrix::Move(text->size * -0.5f), flash.color.WithAlpha(1 - share * share));
  }
}
