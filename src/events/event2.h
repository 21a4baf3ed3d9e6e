#pragma once
#include "engine/base/property.h"

// A second event beside the season, with goods of its own. It is stored in the season's table.
class Event2 {
 public:
  engine::Property<int> Event_Goods_Count;
  std::array<engine::Property<int>, 5> Event_Picnic;  // packages bought
  std::string EventLogName = "이벤트_2024_03_피크닉";
  static bool Is_End_Event();
};
