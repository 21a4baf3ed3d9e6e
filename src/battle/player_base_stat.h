#pragma once
#include "battle/damage.h"
#include "battle/health_bar.h"
#include "engine/animator.h"
#include "engine/effect.h"

class ContentsManager;
class Rigmar_SpriteList;

// What every sword-fighting hero shares: his health, his armour, the roll of one hit, and how he is dressed.
class PlayerBaseStat : public engine::Component {
 public:
  void Created() override;  // subclasses call it first

  // The health that is left, without an upper limit. Below 0 it is 0 and the run is lost.
  engine::Property<BigInteger> Health{0, [this](BigInteger& value) { StoreHealth(value); }};
  BigInteger MaxHealth;
  int armor = 0, magicArmor = 0;  // gathered during the fight
  bool Is_DamagedUp = false;
  ContentsManager* Get_ContentsManager() const { return contentsManager.Get(); }  // none on the main stage

  // One hit worth `Percent` percent of the hero's attack, before the roll for a critical one.
  virtual BigInteger Base_Damage(const BigInteger& Percent) = 0;
  virtual float Result_Aromor() const = 0;
  virtual float Result_MagicAromor() const = 0;
  virtual void 격사용후효과() = 0;
  virtual float 회피율계산() const = 0;  // a share of 1

  float ArmorCal() const { return ArmorFactor(Result_Aromor()); }
  float MagicArmorCal() const { return ArmorFactor(Result_MagicAromor()); }
  // Adds the hit and the bonus attack of one frame; the latter has no damage when it didn't happen.
  void SumDamage_Add(Hits& SumDamage, const BigInteger& Percent);

  engine::Vec2 slider_Canvas() const;  // where the hero's numbers begin, in the world

  engine::Part<engine::Animator> animator;
  engine::Part<Rigmar_SpriteList> rig;
  engine::Part<HealthBar> bar;

 protected:
  engine::Ref<ContentsManager> contentsManager;

 private:
  void Soul_Effect(int Select);  // up to three souls circle him, by the soul's awakening
  std::array<engine::Effect*, 3> 영혼이펙트{};
  Dmage_info Attack_Damage(const BigInteger& Percent, bool IsBonusAttack);
  void StoreHealth(BigInteger& value);
};
