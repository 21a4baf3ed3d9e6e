#pragma once
#include "engine/base/property.h"

enum class 방어구종류 { 방패, 투구, 반지, 팬던트, 방패Lv2, 투구Lv2, 반지Lv2, 팬던트Lv2 };

// What a piece of armour gives at a level, mostly in percent, and what reaching the level costs: spinel, or offerings
// at every tenth level. Each piece has a few of these bonuses; the others stay 0.
struct ArmourLevel {
  int Cost_spinel = 0;
  int Sacrifice_count = 0;

  double HP = 0;  // of 반지Lv2 no percentage, but health itself
  double Stat_HP = 0;
  double Final_HP = 0;
  double Armor = 0;
  double Magic_armor = 0;
  double Evasion = 0;
  double Stat_Dmg = 0;
  double Minimum_Damage = 0;
  double Critical_Dmg = 0;
  double Final_Critical_Dmg = 0;
  double Weapon_CriticalDamage = 0;
  double Exp_bonus = 0;
  double Gold_bonus = 0;
  double Spinel = 0;
  double coverstone_Get_two = 0;
  double Coverstone3 = 0;
  double SoulStone3 = 0;
  double SoulStone4 = 0;
  double Sacrifice = 0;
  double Crystal_Count = 0;
};

// The eight armour pieces. The arrays go by 방어구종류; setting a level or a reinforcement fills the piece's slots.
struct ArmourState {
  static constexpr int kMostLevel = 200, kMostReinforce = 20;
  static constexpr int FailMaxCount = 80;  // failed reinforcements of a piece, the last of which completes it

  static constexpr std::array kStoredNames{"Shield",     "Helmet",     "Ring",     "Pendant",
                                           "Shield_Lv2", "Helmet_Lv2", "Ring_Lv2", "Pendant_Lv2"};

  ArmourState();

  std::array<std::vector<ArmourLevel>, 8> Armor_Data;          // by level
  std::array<engine::Property<int>, 8> Armor_Count;            // level
  std::array<engine::Property<int>, 8> Armor_Reinforce;        // from level 200 on
  std::array<engine::Property<int>, 8> Armor_Reinforce_Count;  // failed reinforcements
  engine::Property<int> Fail_Count;                            // failed level-ups in a row, of all pieces

  int Armor_Reinforce_Sum() const { return std::accumulate(Armor_Reinforce.begin(), Armor_Reinforce.end(), 0); }
  // The percent of damage that the stars of armour and mercenaries give in the altar of darkness.
  int StarPos_Reinforce_Damage_Cal() const;
  int Get_Rate(int Count) const;  // the chance of reaching that level, in percent
  static float Armor_Reinforce_Buff_Cal(int Count);
};
