#include "growth/arcana/arcana_figure.h"

#include "battle/effects.h"
#include "battle/hero/swings.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "growth/arcana/card_widget.h"

using namespace engine;
using namespace 아르카나;

namespace {

constexpr float kFigureSize = 0.7f;
constexpr float kHeld = 0.58f;  // of a movement: then he stays as he is

// How a card's effect moves: up from the hero's feet, around him, down on the monster, or out of it.
enum class Motion { Rises, Guards, Falls, Bursts };

struct CardLook {
  Current_Costume costume;  // hair, eyes, top, bottom, sword
  const char* held;         // in place of the sword
  Swing swing;
  Motion motion;
  const char* picture;
  uint32_t color;
  Hit hit = {};            // when it hurts the monster
  const char* drawn = "";  // the held bow
};

// clang-format off
const CardLook& LookOf(카드이름 card) {
  using enum Swing::From;
  using enum Swing::To;
  using enum Motion;
  static constexpr CardLook kLooks[Arcana::kCards]{
    /* 나그네     */ {{0, 2, 12, 7, 14}, "", {Knee, Up, .leap = 0.3f, .rolls = true}, Rises, "🍃", 0x8effa0},
    /* 마술사     */ {{34, 5, 8, 19}, "mercenaries/wand?6A3AB0,FF8A3C", {Side, Raise, .flourish = 1}, Bursts, "🔥", 0xff8a3c,
                      {{"fireball", Way::Fall, 1.2f, {}, 90, 2}, {"fire", Way::Rise, 1.5f, kFeet}}},
    /* 여자교황   */ {{6, 1, 20, 9}, "mercenaries/book?3E6AC8,E8F0FF", {Chest, Push}, Guards, "💧", 0x8fd8ff},
    /* 황후       */ {{5, 4, 22, 28, 11}, "", {Hip, Up, .spins = true}, Rises, "🌹", 0xff7ab8},
    /* 황제       */ {{1, 6, 49, 13, 23}, "", {Sky, Ground, .leap = 0.4f}, Falls, "⚡", 0xffd75a,
                      {{"bolt", Way::Fall, 1.2f}, {"blast", Way::Grow, 1.4f}}},
    /* 교황       */ {{48, 0, 20, 9}, "creatures/weapon/crook", {Chest, Raise}, Falls, "🗝️", 0xfff3b0},
    /* 연인       */ {{12, 4, 22, 9}, "mercenaries/bow?E86A9A,FFE0EC", {Bow, Shot}, Bursts, "💖", 0xff7ab8,
                      {{"dove", Way::Fly, 1.1f}, {"hoop", Way::Grow, 1.2f}}, "mercenaries/drawn_bow?E86A9A,FFE0EC"},
    /* 전차       */ {{3, 3, 1, 4}, "mercenaries/spear?8A5A32,D8DCE8", {Back, Thrust, 1.6f}, Bursts, "🪨", 0xd8b078,
                      {{"stone", Way::Roll, 1.5f}, {"rocks", Way::Rise, 1.3f, kFeet}}},
    /* 정의       */ {{4, 1, 25, 1, 24}, "", {Shoulder, Down, .blows = 3}, Falls, "⚔️", 0xb8d8ff,
                      {{"sword", Way::Fall, 0.8f, {}, 0, 3, 0, {0.8f, 0}}, {}}},
    /* 은둔자     */ {{55, 7, 14, 3}, "mercenaries/staff?6A4A34,FFC85A", {Knee, Raise}, Guards, "🏮", 0xffb060},
    /* 운명의굴레 */ {{15, 5, 8, 10, 82}, "", {Side, Across, .spins = true}, Bursts, "arcana/wheel", 0xc79bff,
                      {{"vortex", Way::Whirl, 1.5f}, {}}},
    /* 힘         */ {{10, 6, 11, 2}, "", {Sky, Rake}, Rises, "💪", 0xff6a5a},
    /* 매달린남자 */ {{2, 4, 39, 27, 22}, "", {Chest, Low}, Bursts, "🦇", 0xd04a6a, {{"rift", Way::Open, 1.4f, {}, 70}, {}}},
    /* 죽음       */ {{27, 4, 14, 27}, "arcana/scythe", {Back, Low, .flourish = 1}, Falls, "💀", 0x9a7ad8,
                      {{"cut", Way::Sweep, 1.8f, {}, -10}, {"rift", Way::Open, 1.6f, kFeet}}},
    /* 절제       */ {{7, 7, 38, 16, 12}, "", {Hip, Push, .flourish = 2}, Rises, "✨", 0x7af0e0},
  };
  return kLooks[std::to_underlying(card) - 1];
}
// clang-format on

// What the Empress gives: what he deals, his attack, or his critical hits.
constexpr std::pair<const char*, uint32_t> kGifts[]{
    {"icons/battle", 0xff5a4a}, {"icons/strength", 0xffd75a}, {"icons/burst", 0xb07aff}};

// The Emperor's other blow, of the monster's maximum health.
constexpr Hit kEmperorsSword{{"sword", Way::Fall, 1.3f}, {"rocks?E0503C", Way::Rise, 1.7f, kFeet}};

std::vector<EffectLook> EffectOf(const CardLook& look) {
  const Color color = Color::Hex(look.color);
  EffectLook things{.picture = look.picture, .count = 12, .life = 0.8f, .speed = 6, .size = 0.75f, .end_size = 0.45f};
  switch (look.motion) {
    case Motion::Rises:
      things.seconds = 0.5f, things.speed = 3.5f, things.spread = 20, things.area = 0.9f;
      return {Bloom("effects/aura", color, 3, 4, 0.9f), things};
    case Motion::Guards:
      things.speed = 2, things.area = 0.8f, things.life = 1.4f;
      return {Bloom("effects/glow", color, 4.4f, 4, 2), Bloom("effects/ring", color, 3.8f, 3.4f, 2), things};
    case Motion::Falls:
      things.seconds = 0.4f, things.angle = 270, things.spread = 10, things.gravity = 14, things.area = 1;
      things.life = 0.5f;
      return {Bloom("effects/glow", color, 2, 5, 0.8f), things};
    case Motion::Bursts:
      things.spin = 200;
      return {Bloom("effects/ring", color, 1, 5, 0.5f), Bloom("effects/glow", color, 4.5f, 2, 0.7f), things};
  }
  return {};
}

// It flies from her to him, and stays over his head for a moment.
void Throw(const char* gift, Vec2 from, Vec2 hero) {
  constexpr float kFlies = 0.3f, kStays = 1.2f, kFades = 0.2f;
  World::Get().Scene().NewChild("gift", [&](Object& object) {
    object.position = from;
    object.SetOrder(Layer::Unit, 8);  // behind the hero, whose leaps would take her face past it
    object.Add<Image>(gift, Vec2{1.2f, 0});
    Tween::MoveTo(object, hero + Vec2{0.4f, 2.7f}, kFlies).Play();
    Tween::FadeTo(object, 0, kFades).Delay(kFlies + kStays).Play();
    object.DestroyAfter(kFlies + kStays + kFades);
  });
}

}  // namespace

CardFigure& CardFigure::Make(Object& parent, 카드이름 card) {
  return parent.NewChild<CardFigure>("figure", [card](Object& object, CardFigure& figure) {
    const CardLook& look = LookOf(card);
    figure.card_ = card;
    object.NewChild("halo", [&](Object& halo) {
      halo.position = {0, 1.4f};
      const Color color = GradeColor(RarityOf(아르카나카드정보::Of(card).등급));
      halo.Add<Image>("effects/glow", Vec2{4, 4}).look.tint = color.WithAlpha(0.8f);
    });
    object.NewChild("circle").Add<Image>("arcana/circle", Vec2{2.2f, 0.6f});
    figure.rig_ = &Rigmar_SpriteList::Make(object);
    figure.rig_->Get_Costume(look.costume);
    if (look.costume.Weapon_Num == 0) figure.rig_->Put_In_Hand(look.held, look.drawn);
    figure.rig_->object().scale = {kFigureSize, kFigureSize};
    figure.rig_->easing = 0.15f;
  });
}

void CardFigure::ActIn(double seconds) { blows_.push_back(World::Get().GameTime() + seconds); }

void CardFigure::Frame() {
  const double now = World::Get().GameTime();
  if (blows_.size() > 1 && now >= blows_[1] - kSecondsToAct) {
    blows_.pop_front();
    rig_->Leave();
  }
  const float share = blows_.empty() ? 0 : kBlow * (1 + static_cast<float>(now - blows_.front()) / kSecondsToAct);
  const Swing& swing = LookOf(card_).swing;
  RigPose pose = SwingPose(swing, std::clamp(share, 0.f, swing.blows > 1 ? 1 : kHeld));
  pose.step -= 1;
  pose.lift += 0.12f + 0.08f * static_cast<float>(std::sin(now * 4));
  if (card_ == 카드이름::매달린남자) pose.roll += 180;
  rig_->Hold(pose);
}

void CardFigure::ShowEffect(Vec2 hero, std::optional<Vec2> enemy, size_t which) {
  CardLook look = LookOf(card_);
  if (card_ == 카드이름::황후) {
    std::tie(look.picture, look.color) = kGifts[which];
    Throw(look.picture, rig_->BodyPos(), hero);
  }
  if (look.motion == Motion::Rises || look.motion == Motion::Guards) {
    PlayOnce(EffectOf(look), hero);
  } else if (enemy) {
    PlayOnce(EffectOf(look), *enemy + Vec2{0, look.motion == Motion::Falls ? 2.4f : 0});
  }
}

void CardFigure::Strike(Vec2 enemy, size_t which) {
  const CardLook& look = LookOf(card_);
  if (!hit_) hit_ = {object(), card_ == 카드이름::황제 && which > 0 ? kEmperorsSword : look.hit, look.color};
  hit_.Play(enemy, 1.2f);
}
