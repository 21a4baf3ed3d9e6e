#pragma once
#include "engine/property.h"

enum class 방어구종류 { 방패, 투구, 반지, 팬던트, 방패Lv2, 투구Lv2, 반지Lv2, 팬던트Lv2 };

// The eight armour pieces. The arrays go by 방어구종류.
struct ArmourState {
  // What a level of each piece gives, and what reaching it costs: spinel, or offerings at every tenth level.
  struct Shield {
    int HP = 0;
    int Armor = 0;
    int Magic_armor = 0;
    int Evasion = 0;
    int Exp_bonus = 0;
    int Gold_bonus = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Helmet {
    int Critical_Dmg = 0;
    int Stat_HP = 0;
    int Final_Critical_Dmg = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Ring {
    float Stat_Dmg = 0;
    int Magic_armor = 0;
    int Minimum_Damage = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Pendant {
    float Stat_HP = 0;
    int Exp_bonus = 0;
    int Gold_bonus = 0;
    float coverstone_Get_two = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Shield_Lv2 {
    int HP = 0;
    int Armor = 0;
    int Magic_armor = 0;
    int Spinel = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Helmet_Lv2 {
    int Critical_Dmg = 0;
    float Coverstone3 = 0;
    int Weapon_CriticalDamage = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Ring_Lv2 {
    int64_t HP = 0;
    int SoulStone3 = 0;
    float Sacrifice = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  struct Pendant_Lv2 {
    int Final_HP = 0;
    int SoulStone4 = 0;
    int Crystal_Count = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };

  std::vector<Shield> Shield_Data;  // by level, like the others
  std::vector<Helmet> Helmet_Data;
  std::vector<Ring> Ring_Data;
  std::vector<Pendant> Pendant_Data;
  std::vector<Shield_Lv2> Shield_Lv2_Data;
  std::vector<Helmet_Lv2> Helmet_Lv2_Data;
  std::vector<Ring_Lv2> Ring_Lv2_Data;
  std::vector<Pendant_Lv2> Pendant_Lv2_Data;

  std::array<engine::Property<int>, 8> Armor_Count;            // level
  std::array<engine::Property<int>, 8> Armor_Reinforce;        // from level 200 on
  std::array<engine::Property<int>, 8> Armor_Reinforce_Count;  // failed reinforcements
  engine::Property<int> Fail_Count;                            // failed level-ups in a row, of all pieces
};
