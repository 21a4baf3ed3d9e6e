#pragma once
#include "battle/companions.h"
#include "battle/player_base_stat.h"

class CreateMonster;

// The hero of the main stage and of most modes: he runs while nothing stands in his way, and strikes what does. His
// clips call his operations at their moments.
class PlayerAnimation : public PlayerBaseStat {
 public:
  void Created() override;

  // Whether he runs, which moves the background and brings the next monster.
  bool Get_State() const;
  engine::Vec2 Get_BodyPos() const;  // what enemies aim at

  void AttackStateCheck();  // at the start of each attack
  // An attack's strike: its hits are rolled one a frame and handed over together.
  void Sword_Attack();
  engine::Routine continuousAttack(int Count, BigInteger Percent, Sword_Type sword_Type);

  // A hit on the hero. `Is_Continuousattack`: it can't be blocked; `Y_PosCount` lifts its number.
  void GetDamage(const BigInteger& damage, bool IsMagic, Dmage_Type dmage_Type, bool Is_Continuousattack,
                 bool Evasionrate_Ignore, int Y_PosCount);
  void Get_Hill(int Percent);

  // The hero's part in the end of a run.
  void Success_PopUp();
  void Fail_PopUp();
  void Set_Trigger_Animation(std::string_view Trigger);  // also on the mercenary

  engine::Property<bool> isFeverTime;
  engine::Property<int> Executor_Count;  // instant executions in a row
  bool Is_Fight_Finish = false;

  engine::Ref<PlayerSoldier_Abstract> Soldier;
  engine::Vec2 Soldier_SpawnPoint{-3.6f, -0.2f};

  BigInteger Base_Damage(const BigInteger& Percent) override;
  float Result_Aromor() const override;
  float Result_MagicAromor() const override;
  void 격사용후효과() override {}
  float 회피율계산() const override;

 private:
  CreateMonster* Spawner() const;
};

// Makes the hero of a new scene, at the object tagged "Spawn" or else where he usually stands.
PlayerAnimation& Create_Character();
