#pragma once
#include "engine/property.h"

enum class 방어구종류 { 방패, 투구, 반지, 팬던트, 방패Lv2, 투구Lv2, 반지Lv2, 팬던트Lv2 };

// The eight armour pieces. The arrays go by 방어구종류.
struct ArmourState {
  std::array<engine::Property<int>, 8> Armor_Count;            // level
  std::array<engine::Property<int>, 8> Armor_Reinforce;        // from level 200 on
  std::array<engine::Property<int>, 8> Armor_Reinforce_Count;  // failed reinforcements
  engine::Property<int> Fail_Count;                            // failed level-ups in a row, of all pieces
};
