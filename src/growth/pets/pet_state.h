#pragma once
#include "engine/property.h"

// The two pets, Radu and Mori, and their special abilities.
struct PetState {
  // What a level of Radu gives and costs.
  struct Pet {
    int Critical_Dmg = 0;
    float Stat_HP = 0;
    float Stat_Attack = 0;
    int Cost_spinel = 0;
    int Sacrifice_count = 0;
  };
  // The same for Mori.
  struct Pet_MoRi {
    float jobdam = 0;
    float finaldam = 0;
    float finalcridam = 0;
    int cost_spinel = 0;
    int sacrifice_count = 0;
  };

  engine::Property<int> Pet_Init_Ticket;

  engine::Property<bool> Is_Pet_Oepn;
  engine::Property<int> Pet_Count;  // the level
  engine::Property<int> Pet_Fail_Count;
  std::vector<Pet> Pet_Data;
  engine::Property<int> Pet_Skill_Point;
  std::array<engine::Property<int>, 15> Pet_SKill;

  std::vector<Pet_MoRi> Pet_MoRi_Data;
  engine::Property<bool> Is_MoRi_Pet_Oepn;
  engine::Property<int> Pet_MoRi_Count;
  engine::Property<int> Pet_MoRi_Fail_Count;
  engine::Property<int> Pet_Mori_Skill_Point;
  std::array<engine::Property<int>, 5> Pet_Mori_SKill;
};
