#include "battle/effects.h"
#include "battle/health_bar.h"
#include "battle/hero/hero_moves.h"
#include "battle/monsters/monster.h"
#include "growth/mercenaries/fighter.h"
#include "growth/mercenaries/soldier_card.h"
#include "shell/sound_manager.h"

// How a fighting mercenary looks and moves.

using namespace engine;

namespace {

constexpr float kSize = 0.8f;  // beside the hero
constexpr float kSwingSeconds = 0.8f;
constexpr Vec2 kFlames{0, 0.75f};  // around his knees: below his feet they would lift him off the ground
constexpr int kRicherSkillStep = 20;
constexpr float kLeaps = 0.25f, kLeansBack = -8;  // below his own bar, and within the picture
constexpr float kOverTheHero = 2.4f;              // how high he leaps where he dashes forwards

// From his weapon towards the monster.
EffectLook Bolt(const char* picture, const Color& color) {
  EffectLook bolt = Bloom(picture, color, 0.9f, 1.2f, 0.22f);
  bolt.count = 2;
  bolt.speed = 24;
  bolt.angle = 0;
  bolt.spread = 4;
  bolt.end_color.a = 0.3f;
  return bolt;
}

// His emblems shoot out from behind the monster: those of a magician rain down around it, the others burst or whirl up.
std::vector<EffectLook> SkillLooks(const SoldierRow& row, bool richer) {
  EffectLook emblems{.picture = row.look.emblem,
                     .count = richer ? 18 : 8,
                     .seconds = 0.3f,
                     .life = 0.7f,
                     .speed = 9,
                     .size = 1.1f,
                     .end_size = 0.7f,
                     .spin = 200};
  if (row.속성 != 용병속성::물리) {
    const bool rains = row.속성 == 용병속성::마법;
    emblems.spread = rains ? 150 : 50;
    emblems.gravity = rains ? 18 : 0;
    emblems.area = 1;
  }
  std::vector looks{Bloom("effects/glow", row.Color(), 4, 2, 0.5f), Bloom("effects/ring", row.Color(), 1, 4.5f, 0.4f),
                    emblems};
  if (richer) {
    looks.push_back(Bloom(row.look.emblem, {}, 1.5f, 4.5f, 0.5f));
    looks.push_back(Sparks(row.Color(), 20, 11));
  }
  return looks;
}

EffectLook Flames(const Color& color, int count) {
  EffectLook flames = Wisps("effects/aura", 0.9f, 1.3f, color);
  flames.count = count;
  flames.seconds = flames.life = 0.7f;
  flames.spread = 20;
  flames.end_size = 0.3f;
  return flames;
}

// Magicians stay where they are: they draw their weapon back and thrust it forwards.
RigPose CastPose(float share) {
  const float wave = std::sin(share * 2 * std::numbers::pi_v<float>);
  return {.lift = 0.1f * std::abs(wave),
          .lean = -9 * wave,
          .left_leg = -12,
          .right_leg = 16,
          .left_arm = 30 + 30 * wave,
          .right_arm = 95 + 45 * wave,
          .blade = 30 - 40 * wave};
}

}  // namespace

void SoldierFighter::Build() {
  const SoldierRow& row = RowOf(soldier_);
  const auto effect = [](Object& parent, Vec2 place, std::vector<EffectLook> looks) {
    Object& child = parent.NewChild("effect");
    child.position = place;
    const bool lasts = looks.front().loop;
    return &child.Add<Effect>(std::move(looks), lasts);
  };
  object().NewChild("body", [&](Object& body) {
    body.SetOrder(Layer::Unit, 9);  // behind the hero
    body.scale = {kSize, kSize};
    Fire = effect(body, kFlames, {Flames(Color::Hex(0xff8a3c), 10)});
    Evolution_Fire = effect(body, kFlames, {Flames(Color::Hex(0x8fb0ff), 12), Flames(row.Color(), 8)});
    rig_ = &Rigmar_SpriteList::Make(body);
    rig_->easing = 0.1f;
    DressAs(*rig_, soldier_);
  });
  slider = &HealthBar::Make(object(), {-0.2f, 3.5f * kSize}, row.Color(), 70);  // clear of the hero's bars
  slider->WithoutTrail();
  object().NewChild("bolts", [&](Object& behind) {
    behind.SetOrder(Layer::Unit, 8);  // they would cross the hero's face
    AttackParticle =
        effect(behind, {1, 1.2f}, {Bolt(row.속성 == 용병속성::마법 ? "effects/spark" : "effects/slash", row.Color())});
  });
  animator = &object().Add<Animator>();
  BuildClips();
}

void SoldierFighter::BuildClips() {
  const bool casts = RowOf(soldier_).속성 == 용병속성::마법;
  const auto hold = [this](RigPose (*pose)(float)) { return [this, pose](float share) { rig_->Hold(pose(share)); }; };
  const auto swing = [this](int Index) {
    return Clip::Call{(static_cast<float>(Index) + 0.5f) * kSwingSeconds, [this, Index] {
                        Attack(Index);
                        AttackEffect(Index);
                        StateCheck();
                      }};
  };
  const auto swing_pose = [this, casts](float share) {
    const int cut = share < 0.5f ? 0 : 1;
    const float within = 2 * share - static_cast<float>(cut);
    RigPose pose = casts ? CastPose(within) : CutPose(static_cast<int>(IndexOf(soldier_)) + cut, within);
    pose.step = 0;  // the hero would cover him
    rig_->Hold(pose);
  };
  const auto skill_pose = [this, casts](float share) {
    RigPose pose = casts ? VictoryPose(share / 2) : StrongPose(share);
    pose.step = Dash(share) / kSize;
    pose.lift = std::max(kLeaps * pose.lift, kOverTheHero * std::min(pose.step, 1.f));
    pose.lean = std::max(pose.lean, kLeansBack);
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
  animator->AddState(
      {.name = "Attack",
       .clips = {{.length = 2 * kSwingSeconds, .loop = true, .pose = swing_pose, .calls = {swing(0), swing(1)}}},
       .speed = "Speed",
       .updated = look_for_monster,
       .left = leave});
  animator->AddState(
      {.name = "Idle", .clips = {{.length = 2.4f, .loop = true, .pose = hold(RestingPose)}}, .left = leave});
  animator->AddWay({.to = "Idle", .conditions = {{"Idle"}}});
  animator->AddWay({.from = "Idle", .to = "Run", .conditions = {{"Fight"}}});
  animator->AddWay({.from = "Run", .to = "Attack", .conditions = {{"Attack"}}});
  for (const std::string name : {"Skill", "SKill30"}) {
    const auto use = [this, grand = name == "SKill30"] {
      SkillEffect(grand);
      Skill();
    };
    animator->AddState({.name = name,
                        .clips = {{.pose = skill_pose, .calls = {{0.5f, use}}}},
                        .speed = soldier_ == SoldierType::세라 ? "SkillSpeed" : "Speed",
                        .updated = look_for_monster,
                        .left = leave});
    animator->AddWay({.from = "Attack", .to = name, .conditions = {{name}}});
    animator->AddWay({.from = name, .to = "Attack", .at_end = true});
  }
  animator->AddWay({.from = "Attack", .to = "Run", .conditions = {{"Attack", Animator::Condition::Is::Off}}});
}

void SoldierFighter::AttackEffect(int Index) {
  AttackParticle->object().rotation = Index == 0 ? 3 : -3;
  AttackParticle->Play();
}

void SoldierFighter::SkillEffect(bool grand) {
  SoundManager::Effect_Play(Sword_Sound::격);
  const Monster* target = Target();
  if (!target) return;
  const bool richer = Get_용병초월수치(soldier_) >= kRicherSkillStep;
  const SoldierRow& row = RowOf(soldier_);
  PlayOnce(SkillLooks(row, richer), target->CenterPositon());
  if (!grand) return;
  PlayOnce({Bloom("effects/aura", row.Color(), 3, 7, 0.6f), Bloom("effects/slash_round", theme::kYellow, 3, 7, 0.45f)},
           target->CenterPositon());
}
