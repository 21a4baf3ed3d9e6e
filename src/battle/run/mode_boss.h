#pragma once
#include "battle/monsters/boss_pattern.h"
#include "battle/monsters/create_monster.h"
#include "battle/run/contents_manager.h"

struct BlowSound;

// How the strikes of a mode's boss differ from those of others.
struct StrikeRules {
  bool has_patterns = true;
  bool hinders = true;          // their weakness and threat reach the hero
  bool grows = true;            // with the power that they give him
  bool varies = false;          // each is up to a tenth more or less
  std::optional<float> steals;  // percent of his health that each heals while he steals life, if not the pattern's
  const BlowSound *sound = nullptr, *magic_sound = nullptr;  // all sound like the first where there is no second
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
//       Start(AttackEvery(2));  // or his own rhythm: co_await WindUp(0.4); Base_Attack(); co_await Cast(0.4); …
//     }
//   };
class ModeBoss : public Monster {
 public:
  ModeBoss(const HitRules& hits, const StrikeRules& strikes) : Monster(hits), strikes_(strikes) {}
  BossPatten_Class* GetBossPatten_() override { return strikes_.hinders ? BossPattern.Get() : nullptr; }
  void Death() override;  // wins the run, and falls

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

  // What lets the hero see it coming. The strike, or the pattern, is the caller's next line.
  static constexpr float kWindUp = 0.35f;
  engine::Routine WindUp(float seconds = kWindUp);
  engine::Routine Cast(float seconds);
  engine::Routine AttackEvery(float seconds = 2, Strike strike = {});  // until the run is over
  void Fall();                                                         // he is gone at once; his body is seen to fall

  void Reflect(float share) override;
  void Suffer(const BigInteger& damage) override;

  engine::Ref<ContentsManager> manager;
  engine::Part<BossPatten_Class> BossPattern;
  BigInteger Damage;

 private:
  void Recover(float percent);  // shown by its number alone, since each strike of a series may bring it

  const StrikeRules strikes_;
};

// The spawner of a mode with one kind of monster. With the first one the run's time begins.
template <typename T>
class ModeSpawner : public CreateMonster {
 public:
  void CreateUnit() override {
    ContentsManager* run = engine::World::Get().Find<ContentsManager>();
    if (run && (!run->IsRunning() || !run->HasFloor())) return;
    CurrentMonster = &Create<T>();
    if (run) run->Start_Timer();
  }
};

// The spawner of a mode whose boss stands in the scene from the start. He calls it when the fight begins.
class EncounterSpawner : public CreateMonster {
 public:
  explicit EncounterSpawner(Monster& waiting) : waiting_(&waiting) {}
  void CreateUnit() override;

 private:
  engine::Ref<Monster> waiting_;
};
