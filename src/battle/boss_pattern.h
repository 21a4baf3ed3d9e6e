#pragma once
#include "battle/boss_buff.h"
#include "engine/object.h"

// What a boss's patterns have done to him and to the hero. The pattern engine fills it; attacks and hits read it.
class BossPatten_Class : public engine::Component {
 public:
  int power_Up = 0;  // percent on the boss's attacks
  int Reflection_Damage = 0;
  bool Is_Reflection = false;
  float Vampire_Hill = 0;  // percent of his health that each attack heals
  bool Is_Vampire = false;
  int Player_Week = 0;  // percent that the hero takes more
  int AddictionCount = 0;
  int ThreatPercent = 0;  // percent that the hero deals less
  int Critical_Rate = 0;

  // Shows that he has dodged.
  virtual void Active_Effect(Boss_Buff) {}
};
