#pragma once
#include "battle/hero/companions.h"
#include "battle/hero/player_base_stat.h"
#include "battle/hero/special_sword_skills.h"

class ArcanaStat;
class AwakeningSword_Class;
class BossPatten_Class;
class FeverTime_Effect;

// What can be seen to trouble or help the hero.
enum class Options_Effect { 스턴, 약점, 힐, 중독, 위협, 둔화, 마법강타, 레벨업 };

// The hero of the main stage and of most modes, with all that the player has made of him.
class PlayerAnimation : public PlayerBaseStat {
 public:
  void Created() override;
  void Shown() override;
  void Started() override;
  void Hidden() override;

  // Whether he runs, which moves the background and brings the next monster.
  bool Get_State() const;
  engine::Vec2 Get_BodyPos() const;  // what enemies aim at

  void AttackStateCheck() override;
  void SkillEffect() override;
  void Sword_Attack() override;
  void Strong_EffectReady() override;
  void Strong_Attack(int Index) override;
  void Strong_Attack_After_Effect() override;
  void Reinforcement_Strong_Effect() override;
  void Reinforcement_Strong_Attack() override;
  void 격사용후효과() override;
  void Fast_EffectReady() override;
  void Fast_Attack() override;

  // A hit on the hero. `Is_Continuousattack`: it can't be blocked; `Y_PosCount` lifts its number.
  void GetDamage(const BigInteger& damage, bool IsMagic, Dmage_Type dmage_Type, bool Is_Continuousattack,
                 bool Evasionrate_Ignore, int Y_PosCount);
  void Get_Hill(int Percent);
  void GuildWar_Skill_Stun() { Skill_Stun(4); }
  void Skill_Stun(float seconds);

  // The hero's part in the end of a run.
  void Success_PopUp();
  void Fail_PopUp();
  void Set_Trigger_Animation(std::string_view Trigger);  // also on the mercenary

  engine::Property<bool> isFeverTime;
  // Instant executions in a row. The fifth pays, where something has been learned for it, and they begin anew.
  engine::Property<int> Executor_Count{0, [](int& count) { PayExecutions(count); }};

  engine::Ref<PlayerSoldier_Abstract> Soldier;
  engine::Vec2 Soldier_SpawnPoint{-3.9f, 0.8f};  // further back than the hero, clear of the pets

  engine::Part<Strong_SwordmanShip> strong_SwordmanShip;
  engine::Part<Fast_SwordmanShip> fast_SwordmanShip;
  engine::Part<Defence_SwordmanShip> defence_SwordmanShip;
  engine::Part<SwordSKillEffect> swordSKillEffect;
  engine::Part<AwakeningSword_Class> awakeningSword_Class;
  engine::Part<ArcanaStat> arcanaStat;
  engine::Part<HealthBar> 격_Slider;  // for a secret art that counts up to the strong sword; hidden without it
  engine::Effect& OptionsEffect(Options_Effect effect) const { return *options_.at(std::to_underlying(effect)); }

  BigInteger Base_Damage(const BigInteger& Percent) override;
  float Result_Aromor() const override;
  float Result_MagicAromor() const override;
  float 회피율계산() const override;

 private:
  void HandOver(Monster& enemy, Hits hits, Sword_Type sword_Type) override;
  BossPatten_Class* Pattern() const;  // of the run's boss

  // What his scene asks of him.
  void slider_Canvas_Active();
  void 용병생성();

  bool MayStrikeStrong() const;
  void Strong_Attack_DamageCal(int AddDamage);
  BigInteger TechniquePercent() const;  // of all its hits together

  void Defence_Sword();
  void 견고발동();
  void LevelUp_Animation_Stage();
  static void PayExecutions(int& count);

  engine::Routine FeverTimeCheck();
  engine::Routine FeverTime();

  std::vector<engine::Effect*> options_;
  FeverTime_Effect* fever_ = nullptr;  // on the main stage
};

// Makes the hero of a new scene, at the object tagged "Spawn" or else where he usually stands.
PlayerAnimation& Create_Character();
