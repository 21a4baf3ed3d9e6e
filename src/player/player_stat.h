#pragma once
#include "engine/property.h"

// The stat levels that are bought with gold.
class PlayerStat {
 public:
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
};
