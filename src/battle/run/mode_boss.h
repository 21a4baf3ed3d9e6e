#pragma once
#include "battle/monsters/boss_pattern.h"
#include "battle/monsters/create_monster.h"
#include "battle/run/contents_manager.h"

// How the strikes of a mode's boss differ from those of others.
struct StrikeRules {
  bool has_patterns = true;
  bool hinders = true;          // their weakness and threat reach the hero
  bool grows = true;            // with the power that they give him
  bool varies = false;          // each is up to a tenth more or less
  std::optional<float> steals;  // percent of his health that each heals while he steals life, if not the pattern's
};

// One strike at the hero, and what he can do against it.
struct Strike {
  float Percent = 100;  // of the boss's damage
  bool IsMagic = false;
  Dmage_Type dmage_Type = Dmage_Type::기본데미지;
  bool Is_Continuousattack = false;  // it can't be blocked
  bool Evasionrate_Ignore = false;
  int Y_PosCount = 1;  // lifts its number
};

// What a mode's bosses, targets and dummies share: they join the run, strike the hero and win it for him by their
// death. What has no health adds to the run's total damage instead.
//
//   struct Mine_Monster : ModeBoss {
//     Mine_Monster() : ModeBoss(kMineHits, {.has_patterns = false}) {}
//     void Created() override { Wear(LookOfMonster(…, true)); }
//     void Started() override {
//       Join({row.Hp, row.Damage, row.Armor, row.Magic_armor});
//       Start(Strikes());  // his own rhythm of Base_Attack, continuousAttack and Active_Skill
//     }
//   };
class ModeBoss : public Monster {
 public:
  ModeBoss(const HitRules& hits, const StrikeRules& strikes) : Monster(hits), strikes_(strikes) {}
  BossPatten_Class* GetBossPatten_() override { return strikes_.hinders ? BossPattern.Get() : nullptr; }
  void Death() override;

 protected:
  struct Stats {
    BigInteger Hp;
    BigInteger Damage;  // of a full strike
    int Armor = 0, MagicArmor = 0, Evasion = 0;
  };
  // Begins his fight: when he starts, or later where he waits for the hero. Without a bar of his own he takes the
  // screen's.
  void Join(const Stats& stats);

  // One strike, without a hero none. Gives what it was worth before he defended himself.
  BigInteger Base_Attack(const Strike& strike = {});
  engine::Routine continuousAttack(Strike strike, int count);  // one a frame
  void Active_Skill();                                         // uses any pattern
  void Get_Hill(float percent);                                // of his full health

  void Reflect(float share) override;
  void Suffer(const BigInteger& damage) override;

  engine::Ref<ContentsManager> manager;
  engine::Part<BossPatten_Class> BossPattern;
  BigInteger Damage;

 private:
  const StrikeRules strikes_;
};

// The spawner of a mode with one kind of monster. With the first one the run's time begins.
template <typename T>
class ModeSpawner : public CreateMonster {
 public:
  void CreateUnit() override {
    CurrentMonster = &Create<T>();
    if (ContentsManager* run = engine::World::Get().Find<ContentsManager>()) run->Start_Timer();
  }
};
