#pragma once
#include "engine/base/property.h"

// The passive points and the 24 levels on which they are spent. Setting a level fills its slot of the stat calculator;
// what it opens on the passive screen follows the levels' `Changed`.
struct PlayerPassives {
  PlayerPassives();

  engine::Property<int> Passive_Current_point;
  engine::Property<int> Passive_exp_Level;
  engine::Property<int> Passive_Gold_Level;
  engine::Property<int> Passive_Damage_Level;
  engine::Property<int> Passive_CriticalDamage_Level;
  engine::Property<int> Passive_Upgarde_exp_Level;
  engine::Property<int> Passive_Upgarde_gold_Level;
  engine::Property<int> Passive_Spinel_Level;
  engine::Property<int> Passive_StatDamage_Level;
  engine::Property<int> Passive_FinalDamage_Level;
  engine::Property<int> Passive_FinalCriticalDamage_Level;
  engine::Property<int> Passive_StatHP_Level;
  engine::Property<int> Passive_FinalHP_Level;
  engine::Property<int> Passive_StatDamage_Up_Level;
  engine::Property<int> Passive_FinalDamage_Up_Level;
  engine::Property<int> Passive_FinalCriticalDamage_Up_Level;
  engine::Property<int> Passive_FinalHp_Up_Level;
  engine::Property<int> Passive_3_awakened_StatDamage_Level;
  engine::Property<int> Passive_3_Current_CriticalDamage_Level;
  engine::Property<int> Passive_3_MinMaxDamage_Level;
  engine::Property<int> Passive_3_StatHp_UP_Level;
  engine::Property<int> Passive_4_각성된무기공격력;
  engine::Property<int> Passive_4_각성된치명타피해량;
  engine::Property<int> Passive_4_최종최소최대데미지;
  engine::Property<int> Passive_4_향상된최종HP;

  engine::Signal<> Info_Passive_PassiveList;  // the levels were reset

  // The points and then the levels, in the order in which they are stored.
  static constexpr int kPassives = 25;
  engine::Property<int>& Passive(size_t position);
  // What a level gives, as the passive screen shows it. Position 3, the attack, has its own.
  static float PassiveValue(size_t position, int level);
  static BigInteger passive_DamageCal(int level);

  void Load_Passive_Count();  // all to 0
  void Load_Passive_Count(std::span<const int> stored);
  // Takes all levels back into points.
  void Init();
};
