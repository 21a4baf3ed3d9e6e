#pragma once
#include "engine/base/property.h"

// What a pet gives at a level, in percent, and what reaching the level costs: spinel, or at some levels offerings.
struct PetLevel {
  int Cost_spinel = 0;
  int Sacrifice_count = 0;
  // Radu gives these,
  int Critical_Dmg = 0;
  float Stat_HP = 0;
  float Stat_Attack = 0;
  // and Mori these.
  float jobdam = 0;
  float finaldam = 0;
  float finalcridam = 0;
};

// The two pets, Radu and Mori, and their special abilities.
struct PetState {
  struct Pet {
    engine::Property<bool> Is_Pet_Oepn;  // he was bought
    engine::Property<int> Pet_Count;     // his level
    engine::Property<int> Pet_Fail_Count;
    engine::Property<int> Pet_Skill_Point;
    std::vector<PetLevel> Pet_Data;

    PetLevel At(int level) const;  // beyond the chart, its last row
  };

  PetState();  // levels fill their slots of the stat calculator

  Pet Radu;
  Pet MoRi;
  std::array<engine::Property<int>, 15> Radu_SKill;
  std::array<engine::Property<int>, 5> MoRi_SKill;
  engine::Property<int> Pet_Init_Ticket;

  // Radu's abilities count from 1: the highest level of one, what it gives at a level, and what it gives now.
  static int Pet_SKill_MaxLevel(int ability);
  static int Pet_SKill_Func(int ability, int level);
  int Pet_SKill_Func(int ability) const { return Pet_SKill_Func(ability, Radu_SKill.at(ability - 1)); }
  // The same of Mori's.
  static constexpr int Pet_Mori_SKill_MaxLevel() { return 10; }
  static int Pet_Mori_SKill_Func(int ability, int level);
};
