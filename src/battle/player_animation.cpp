#include "battle/player_animation.h"

#include "battle/create_monster.h"
#include "battle/rig.h"
#include "engine/random.h"
#include "engine/template.h"
#include "engine/tween.h"
#include "engine/world.h"
#include "player/calculate_manager.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

const CalculateManager& Stats() { return *GameManager::instance->calculateManager; }

constexpr float kStrikeTime = 0.6f;  // seconds at base speed
constexpr float kBlow = 0.42f;       // when in the strike the blade lands, from 0 to 1

void Run(Rigmar_SpriteList& rig, float share) {
  const float step = std::sin(share * 2 * std::numbers::pi_v<float>);
  rig.Hold({.lift = std::abs(step) * 0.09f,
            .lean = 9,
            .head = -5,
            .left_leg = step * 38,
            .right_leg = -step * 38,
            .left_arm = -10 - step * 30,
            .right_arm = 34 + step * 14});
}

// The sword goes up and back, comes down through the enemy, and returns.
void Strike(Rigmar_SpriteList& rig, float share) {
  const float raised = Eased(Ease::Out, std::min(share / 0.25f, 1.f));
  const float swung = Eased(Ease::In, std::clamp((share - 0.25f) / (kBlow - 0.25f), 0.f, 1.f));
  const float left = 1 - Eased(Ease::InOut, std::clamp((share - 0.6f) / 0.4f, 0.f, 1.f));
  const RigPose rest;
  rig.Hold({.lean = (-10 * raised + 28 * swung) * left,
            .head = (6 * raised - 14 * swung) * left,
            .left_leg = -16 * swung * left,
            .right_leg = 24 * swung * left,
            .left_arm = rest.left_arm - 34 * swung * left,
            .right_arm = rest.right_arm + (112 * raised - 95 * swung) * left,
            .weapon = rest.weapon - (73 * raised + 10 * swung) * left});
}

const Template kHero(Template::Kind::Thing, "Player", [](Object& object) {
  PlayerAnimation& hero = object.Add<PlayerAnimation>();
  object.SetOrder(Layer::Unit, 10);
  hero.rig = &Rigmar_SpriteList::Make(object);
  hero.animator = &object.Add<Animator>();
});

}  // namespace

PlayerAnimation& Create_Character() {
  World& world = World::Get();
  Object* place = world.FindTag("Spawn");
  Object& object = Template::Of("Player").Make(place ? *place : world.Scene());
  if (!place) object.position = kHeroPlace;
  return *object.Get<PlayerAnimation>();
}

void PlayerAnimation::Created() {
  PlayerBaseStat::Created();
  Rigmar_SpriteList* body = rig.Get();
  const auto watch = [this] { animator->SetFlag("Attack", Spawner() && Spawner()->CurrentMonster); };
  animator->AddState({.name = "RunState",
                      .clips = {{.length = 0.5f, .loop = true, .pose = [body](float share) { Run(*body, share); }}},
                      .updated = watch});
  animator->AddState(
      {.name = "Attack",
       .clips = {{.length = kStrikeTime,
                  .loop = true,
                  .pose = [body](float share) { Strike(*body, share); },
                  .calls = {{0, [this] { AttackStateCheck(); }}, {kStrikeTime * kBlow, [this] { Sword_Attack(); }}}}},
       .speed = "AttackSpeed",
       .updated = watch});
  animator->AddState(
      {.name = "State", .clips = {{.length = 1, .loop = true, .pose = [body](float) { body->Hold({}); }}}});
  animator->AddWay({.from = "RunState", .to = "Attack", .conditions = {{"Attack"}}});
  animator->AddWay({.from = "Attack", .to = "RunState", .conditions = {{"Attack", Animator::Condition::Is::Off}}});
  animator->AddWay({.to = "State", .conditions = {{"Idle"}}});
  animator->SetFloat("AttackSpeed", 1);
}

CreateMonster* PlayerAnimation::Spawner() const { return World::Get().Find<CreateMonster>(); }

bool PlayerAnimation::Get_State() const { return animator->Is("RunState"); }

Vec2 PlayerAnimation::Get_BodyPos() const { return rig->BodyPos(); }

void PlayerAnimation::AttackStateCheck() {
  Player_Pet::펫공격이벤트();
  animator->SetFloat("AttackSpeed", Stats().Get_Sword_Speed());
}

void PlayerAnimation::Sword_Attack() {
  BigInteger percent = Stats().Get_Sword_Damage_Percent();
  percent += percent * Stats().specialSword_Damage_Percent / 100;
  Start(continuousAttack(Stats().Get_Sword_Damage_Count(), percent, Sword_Type::일반검술));
}

Routine PlayerAnimation::continuousAttack(int Count, BigInteger Percent, Sword_Type sword_Type) {
  if (sword_Type == Sword_Type::일반검술) {
    SoundManager::Effect_Play_Technique(static_cast<int>(*GameManager::instance->playerInfo->SelectSword));
  }
  Hits hits;
  for (; Count > 0; --Count) {
    if (Spawner()->CurrentMonster) SumDamage_Add(hits, Percent);
    co_await NextFrame();
  }
  if (Monster* monster = Spawner()->CurrentMonster.Get()) {
    monster->GetDamage(std::move(hits), isFeverTime ? Sword_Type::피버타임 : sword_Type, false);
  }
}

BigInteger PlayerAnimation::Base_Damage(const BigInteger& Percent) {
  BigInteger damage = Percent * Stats().Get_Damage_Cal(false, true) / 100;
  damage += damage * Stats().property_Damage_Percent / 100;
  damage += PercentOf(damage, Stats().모험가최종데미지_Cal());
  damage += damage * (Stats().potential_TotalDamage + Stats()._크리스탈세공_총데미지) / 100;
  return damage;
}

void PlayerAnimation::GetDamage(const BigInteger& damage, bool IsMagic, Dmage_Type dmage_Type, bool,
                                bool Evasionrate_Ignore, int Y_PosCount) {
  const Vec2 place = slider_Canvas() + Vec2{0, 0.4f * static_cast<float>(Y_PosCount)};
  if (!Evasionrate_Ignore && Chance().Range(0.f, 1.f) < 회피율계산()) {
    return GameManager::CreateDmgText(BigInteger(), place, Dmage_Type::Miss);
  }
  const BigInteger taken =
      Scaled(damage - PercentOf(damage, Stats().받는피해경감()), IsMagic ? MagicArmorCal() : ArmorCal());
  GameManager::CreateDmgText(taken, place, IsMagic ? Dmage_Type::마법데미지 : dmage_Type);
  if (taken < Health) {
    rig->Flash(0.1f);
    SoundManager::Effect_Play(Player_Type::피해입음);
  }
  Health -= taken;
}

void PlayerAnimation::Get_Hill(int Percent) {
  const BigInteger healed = MaxHealth * Percent / 100;
  Health += healed;
  GameManager::CreateDmgText(healed, slider_Canvas() + Vec2{0, 0.6f}, Dmage_Type::Hill);
}

void PlayerAnimation::Success_PopUp() {
  Is_Fight_Finish = true;
  Fail_PopUp();
}

void PlayerAnimation::Fail_PopUp() {
  if (CreateMonster* spawner = Spawner()) spawner->CurrentMonster = nullptr;
  Set_Trigger_Animation("Idle");
}

void PlayerAnimation::Set_Trigger_Animation(std::string_view Trigger) {
  animator->SetTrigger(Trigger);
  if (Soldier) Soldier->animator->SetTrigger(Trigger);
}

float PlayerAnimation::Result_Aromor() const {
  return static_cast<float>(armor) + static_cast<float>(Stats().Get_Armor());
}

float PlayerAnimation::Result_MagicAromor() const {
  return static_cast<float>(magicArmor) + static_cast<float>(Stats().Get_MagicArmor());
}

float PlayerAnimation::회피율계산() const { return Stats().Evasionrate() / (Stats().Evasionrate() + 800); }
