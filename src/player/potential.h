#pragma once
#include "engine/property.h"

// The potential levels and the awakening step.
class Potential {
 public:
  enum class 잠재능력종류 {
    능력치공격력,
    최종공격력,
    무기공격력,
    최종치명타피해량,
    최종무기치명타피해량,
    능력치HP,
    경험치골드획득량
  };

  // One awakening step.
  struct 잠재능력각성정보 {
    int TotalDamage = 0;
    int PureHP = 0;
    int AwakeningCost = 0;       // tower medals
    int AwakeningCondition = 0;  // the sum of the levels that is needed
    int MaxStats = 0;            // the most that one level can reach
  };

  engine::Property<int> 잠재능력각성단계;
  std::array<engine::Property<int>, 7> 잠재능력_강화단계들;  // by 잠재능력종류
  std::vector<잠재능력각성정보> 잠재능력각성정보들;          // by step
};
