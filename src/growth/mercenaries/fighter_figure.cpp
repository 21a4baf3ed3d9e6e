#include "battle/effects.h"
#include "battle/health_bar.h"
#include "battle/hero/hero_moves.h"
#include "battle/monsters/monster.h"
#include "growth/mercenaries/fighter.h"
#include "growth/mercenaries/fighter_sounds.h"
#include "growth/mercenaries/soldier_card.h"
#include "growth/mercenaries/soldier_strikes.h"
#include "shell/sound_manager.h"

// How a fighting mercenary looks and moves.

using namespace engine;

namespace {

constexpr float kSize = 0.8f;  // beside the hero
constexpr float kSwingSeconds = 0.8f;
constexpr Vec2 kFlames{0, 0.75f};  // around his knees: below his feet they would lift him off the ground
constexpr int kRicherSkillStep = 20;
constexpr float kLarge = 1.1f;        // whom he meets in the modes
constexpr float kOverTheHero = 2.4f;  // how high he leaps where he dashes forwards

EffectLook Flames(const Color& color, int count) {
  EffectLook flames = Wisps("effects/aura", 0.9f, 1.3f, color);
  flames.count = count;
  flames.seconds = flames.life = 0.7f;
  flames.spread = 20;
  flames.end_size = 0.3f;
  return flames;
}

// The hero strikes at his middle: what a mercenary adds leaves his face free.
Vec2 BelowFace(const Monster& enemy) {
  constexpr float kBelow = 1.4f, kLowest = 0.8f;
  const Rect eyes = enemy.Body()->Eyes();
  Vec2 place = enemy.CenterPositon();
  if (!eyes.IsEmpty())
    place.y = std::min(place.y, std::max(eyes.y - kBelow, enemy.object().WorldPosition().y + kLowest));
  return place;
}

}  // namespace

void SoldierFighter::Build() {
  const SoldierRow& row = RowOf(soldier_);
  object().NewChild("body", [&](Object& body) {
    body.SetOrder(Layer::Unit, 9);  // behind the hero
    body.scale = {kSize, kSize};
    const auto burns = [&](std::vector<EffectLook> flames) {
      Object& fire = body.NewChild("fire");
      fire.position = kFlames;
      return &fire.Add<Effect>(std::move(flames));
    };
    Fire = burns({Flames(Color::Hex(0xff8a3c), 10)});
    Evolution_Fire = burns({Flames(Color::Hex(0x8fb0ff), 12), Flames(row.Color(), 8)});
    rig_ = &Rigmar_SpriteList::Make(body);
    rig_->easing = 0.1f;
    DressAs(*rig_, soldier_);
  });
  slider = &HealthBar::Make(object(), {-0.2f, 3.5f * kSize}, row.Color(), 70);  // clear of the hero's bars
  slider->WithoutTrail();
  const SoldierStrikes& strikes = StrikesOf(soldier_);
  hits_ = {HitOf(strikes.first, soldier_, object()), HitOf(strikes.second, soldier_, object()),
           HitOf(strikes.skill, soldier_, object())};
  animator = &object().Add<Animator>();
  BuildClips();
}

void SoldierFighter::BuildClips() {
  const SoldierStrikes& strikes = StrikesOf(soldier_);
  const auto hold = [this](RigPose (*pose)(float)) { return [this, pose](float share) { rig_->Hold(pose(share)); }; };
  const auto swing_pose = [this, &strikes](float share) {
    rig_->Hold(share < 0.5f ? StrikePose(strikes.first, 2 * share) : StrikePose(strikes.second, 2 * share - 1));
  };
  // What flies is on its way for a moment before it hits.
  const auto shows = [this](int Index) {
    return Clip::Call{(static_cast<float>(Index) + kBlow) * kSwingSeconds, [this, Index] { AttackEffect(Index); }};
  };
  const auto hits = [this](int Index) {
    return Clip::Call{(static_cast<float>(Index) + 0.5f) * kSwingSeconds, [this, Index] {
                        Attack(Index);
                        StateCheck();
                      }};
  };
  const auto skill_pose = [this, &strikes](float share) {
    RigPose pose = StrikePose(strikes.skill, share);
    pose.step = Dash(share) / kSize;
    pose.lift = std::max(pose.lift, kOverTheHero * std::min(pose.step, 1.f));
    rig_->Hold(pose);
  };
  const auto leave = [this] { rig_->Leave(); };
  const auto look_for_monster = [this] {
    animator->SetFlag("Attack", Target() != nullptr);
    SpareFace(*rig_, Target());
  };

  animator->AddState({.name = "Run",
                      .clips = {{.length = 0.5f, .loop = true, .pose = hold(RunPose)}},
                      .updated = look_for_monster,
                      .left = leave});
  animator->AddState({.name = "Attack",
                      .clips = {{.length = 2 * kSwingSeconds,
                                 .loop = true,
                                 .pose = swing_pose,
                                 .calls = {shows(0), hits(0), shows(1), hits(1)}}},
                      .speed = "Speed",
                      .updated = look_for_monster,
                      .left = leave});
  animator->AddState(
      {.name = "Idle", .clips = {{.length = 2.4f, .loop = true, .pose = hold(RestingPose)}}, .left = leave});
  animator->AddWay({.to = "Idle", .conditions = {{"Idle"}}});
  animator->AddWay({.from = "Idle", .to = "Run", .conditions = {{"Fight"}}});
  animator->AddWay({.from = "Run", .to = "Attack", .conditions = {{"Attack"}}});
  for (const std::string name : {"Skill", "SKill30"}) {
    const auto show = [this, grand = name == "SKill30"] {
      SkillEffect();
      if (grand) SkillRing();
    };
    animator->AddState({.name = name,
                        .clips = {{.pose = skill_pose, .calls = {{kBlow, show}, {0.5f, [this] { Skill(); }}}}},
                        .speed = soldier_ == SoldierType::세라 ? "SkillSpeed" : "Speed",
                        .updated = look_for_monster,
                        .left = leave});
    animator->AddWay({.from = "Attack", .to = name, .conditions = {{name}}});
    animator->AddWay({.from = name, .to = "Attack", .at_end = true});
  }
  animator->AddWay({.from = "Attack", .to = "Run", .conditions = {{"Attack", Animator::Condition::Is::Off}}});
}

void SoldierFighter::AttackEffect(int Index) {
  const Monster* target = Target();
  if (!target || !pause_.IsOver()) return;
  const bool gathers = StrikesOf(soldier_).gathers;
  if (gathers) return hits_.at(Index).Play(rig_->BodyPos(), kSize);
  hits_.at(Index).Play(BelowFace(*target), kLarge, target->Body()->Eyes());
}

void SoldierFighter::SkillEffect() {
  SoundManager::Effect_Play(SoldierSounds::Of(soldier_).skill);
  const Monster* target = Target();
  if (!target) return;
  const bool richer = Get_용병초월수치(soldier_) >= kRicherSkillStep;
  hits_.back().Play(BelowFace(*target), richer ? 1.25f * kLarge : kLarge, target->Body()->Eyes());
  if (richer) PlayOnce({Sparks(RowOf(soldier_).Color(), 20, 11)}, target->CenterPositon());
}

void SoldierFighter::SkillRing() const {
  const Monster* target = Target();
  if (target) PlayOnce({Bloom("effects/ring", RowOf(soldier_).Color(), 1, 6, 0.5f)}, target->CenterPositon());
}
