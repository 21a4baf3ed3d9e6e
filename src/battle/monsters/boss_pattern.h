#pragma once
#include "battle/monsters/boss_buff.h"
#include "battle/monsters/monster.h"
#include "engine/motion/effect.h"

class ContentsManager;
enum class Options_Effect;

// The patterns of a mode's boss: what he does to himself and to the hero besides striking. He asks for one on his own
// schedule; its strength grows as his health shrinks. Attacks and hits read what is set here. It ends with the run.
class BossPatten_Class : public engine::Component {
 public:
  static BossPatten_Class& Make(Monster& boss);

  // Binds it, when the boss starts. `Damage` is that of his attacks.
  void Init(PlayerAnimation& hero, const BigInteger& Damage);

  void Skill(Boss_Buff boss_Buff);                    // uses one
  float Boss_Patten_Func(Boss_Buff boss_Buff) const;  // its strength now
  // Its strength at full health and in the last quarter.
  static std::pair<float, float> StrengthOf(Boss_Buff boss_Buff);
  void Active_Effect(Boss_Buff boss_Buff);  // shows that he has dodged
  void Casting_Effect_Func();               // shows that one is coming

  void Hidden() override;

  int power_Up = 0;  // percent on the boss's attacks
  int Reflection_Damage = 0;
  bool Is_Reflection = false;
  float Vampire_Hill = 0;  // percent of his health that each attack heals
  bool Is_Vampire = false;
  int Player_Week = 0;  // percent that the hero takes more
  int AddictionCount = 0;
  int ThreatPercent = 0;  // percent that the hero deals less
  int Critical_Rate = 0;  // percent

 private:
  enum Sign { Shield, Evasion, Stun, Attack, Heal, Reflection, Casting, kSigns };
  void HitHero(const BigInteger& damage);
  // Switches a state on and, after some seconds, off. Where it is used again meanwhile, the first one ends it.
  void Hold(float seconds, std::function<void(bool on)> set);
  // The same for what troubles the hero; it can be seen on him.
  void Trouble(Options_Effect shown, float seconds, int* percent, int value);
  engine::Routine Addiction(int divisor);

  engine::Part<Monster> monster;
  engine::Ref<PlayerAnimation> playerAnimation;
  engine::Ref<ContentsManager> contentsManager;
  BigInteger Damage;
  std::array<engine::Effect*, kSigns> signs{};
};
