#pragma once
#include "battle/damage.h"
#include "battle/health_bar.h"
#include "engine/motion/animator.h"
#include "engine/motion/effect.h"

class ContentsManager;
class Monster;
class Rigmar_SpriteList;
struct PlayerLook;

constexpr engine::Vec2 kOverHead{0, 3.9f};  // where a hero's bar clears his helmet

// What every sword-fighting hero shares: his health, his armour, his movements, the roll of his hits, and how he is
// dressed. He runs while nothing stands in his way, and strikes what does; his clips call his operations on the way.
class PlayerBaseStat : public engine::Component {
 public:
  void Created() override;  // subclasses call it first

  // The health that is left, without an upper limit. Below 0 it is 0 and the run is lost.
  engine::Property<BigInteger> Health{0, [this](BigInteger& value) { StoreHealth(value); }};
  BigInteger MaxHealth;
  int armor = 0, magicArmor = 0;  // gathered during the fight
  bool Is_Fight_Finish = false;   // he has won
  bool Is_DamagedUp = false;

  // One hit worth `Percent` percent of the hero's attack, before the roll for a critical one.
  virtual BigInteger Base_Damage(const BigInteger& Percent) = 0;
  virtual float Result_Aromor() const = 0;
  virtual float Result_MagicAromor() const = 0;
  virtual float 회피율계산() const = 0;  // a share of 1

  float ArmorCal() const { return ArmorFactor(Result_Aromor()); }
  float MagicArmorCal() const { return ArmorFactor(Result_MagicAromor()); }

  // The start of an attack, which decides its kind; then what the clip of that kind calls.
  virtual void AttackStateCheck() = 0;
  virtual void SkillEffect() {}
  virtual void Sword_Attack() = 0;
  virtual void Strong_EffectReady() {}
  virtual void Strong_Attack(int Index) = 0;
  virtual void Strong_Attack_After_Effect() {}
  virtual void Reinforcement_Strong_Effect() {}
  virtual void Reinforcement_Strong_Attack() {}
  virtual void 격사용후효과() {}
  virtual void Fast_EffectReady() {}
  virtual void Fast_Attack() = 0;
  void AttackState_Number(int number);  // the technique, which has movements of its own

  void CutInPassing();  // he strikes without a halt

  // One attack: its hits are rolled one a frame and handed over together.
  engine::Routine continuousAttack(int Count, BigInteger Percent, Sword_Type sword_Type);
  // Adds the hits of one frame: one, and the bonus attack, which has no damage when it didn't happen.
  virtual void SumDamage_Add(Hits& SumDamage, const BigInteger& Percent);

  engine::Vec2 slider_Canvas() const;  // where the hero's numbers begin, in the world

  engine::Part<engine::Animator> animator;
  engine::Part<Rigmar_SpriteList> rig;
  engine::Part<HealthBar> bar;

 protected:
  virtual void HandOver(Monster& enemy, Hits hits, Sword_Type sword_Type);
  virtual void Dress();  // as the player is, also when he changes his clothes
  void Wear(const PlayerLook& look);
  void Soul_Effect(int Select);  // up to three souls circle him, by the soul's awakening

  engine::Ref<ContentsManager> contentsManager;  // whose run his fall ends

 private:
  void AddSouls();
  void AddMovements();
  Dmage_info Attack_Damage(const BigInteger& Percent, bool IsBonusAttack);
  void StoreHealth(BigInteger& value);

  std::array<engine::Effect*, 3> 영혼이펙트{};
  int cuts_ = 0;  // struck with the technique
  double cut_in_passing_ = -1;
};
