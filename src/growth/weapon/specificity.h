#pragma once
#include "engine/base/property.h"

// The weapon traits. Entry i of a line is the level of its node i + 1. Setting a level or an item's value fills its
// slots (traits.h, enhancement.h).
class Specificity {
 public:
  Specificity();

  engine::Property<int> Specificity_Current_point;  // unspent
  std::array<engine::Property<int>, 5> Executor;
  std::array<engine::Property<int>, 4> BonusAttack;
  std::array<engine::Property<int>, 4> Status;
  std::array<engine::Property<int>, 5> Conversion;
  std::array<engine::Property<int>, 3> SoulHunter;

  struct Specificity_Advanced_Item {
    int Current_progress = 0;
    engine::Property<int> Select_Index;
  };
  std::array<std::array<Specificity_Advanced_Item, 5>, 12> Advanced_Step;
};
