#pragma once
#include "engine/base/numbers.h"
#include "engine/base/property.h"

// The stat levels that are bought in the stat shop, what they give, and what a level costs. Setting a level fills its
// slot of the stat calculator.
class PlayerStat {
 public:
  PlayerStat();

  static constexpr float Base_Critical_Rate = 5;
  static constexpr int Base_HP = 100;

  engine::Property<int> damage_Level;
  engine::Property<int> critical_Rate_Level;
  engine::Property<int> critical_Damage_Level;
  engine::Property<int> Hp_Level;
  engine::Property<int> Armor_Level;
  engine::Property<int> StatDamage_Level;
  engine::Property<int> SoulDamage_Level;
  engine::Property<int> Final_SoulDamage_Level;
  engine::Property<int> Final_statDamage_Up_Level;
  engine::Property<int> Final_Critical_Dmg_Up_Level;
  engine::Property<int> Final_Final_HP_UP_Level;

  // What a level gives.
  static BigInteger Get_Damage(int level);
  static float Get_CriticalRate(int level) { return Base_Critical_Rate + static_cast<float>(level) * 0.2f; }
  static int Get_CriticalDamage(int level) { return level; }
  static int Get_HP(int level) { return engine::AddClamped(engine::MultiplyClamped(level, 30), Base_HP); }
  static double Get_Armor(int level) { return static_cast<float>(level) * 0.01f; }
  static float Get_StatDamage(int level) { return static_cast<float>(level) * 0.01f; }
  static BigInteger Get_SoulDamage(int level);
  static float Get_SoulFinalDamage(int level) { return static_cast<float>(level) * 0.01f; }
  static float Get_FinalStatDamage_Up(int level) { return static_cast<float>(level) * 0.03f; }
  static float Get_FinalCriticalDamage_Up(int level) { return static_cast<float>(level) * 0.04f; }
  static float Get_FinalHP_Up(int level) { return static_cast<float>(level) * 0.0015f; }

  // The highest soul-attack level that a stat-attack level allows.
  static int GetSoulDamageMax(int stat_damage_level);
  // The stat-attack level that allows more; 0 once all is allowed.
  static int SoulDamageMaxRisesAt(int stat_damage_level);
};
