#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The wisdom cave's ranking entries, score and pass.
struct WisdomCaveState {
  struct WisdomPassData {
    int Index = 0;
    BigInteger Score;  // that unlocks the step
    std::string Rewardname;
    BigInteger Count;
  };
  std::vector<WisdomPassData> WisdomPassData_List;
  std::vector<bool> WisdomPassTake_Free_List;  // by step
  std::vector<bool> WisdomPassTake_Pay_List;

  int Wisdom_Max_Rank_Count = 1;
  engine::ServerTime Wisdom_Init_DateTime;
  engine::Property<int> Wisdom_Rank_Count;  // entries left today
  engine::Property<BigInteger> Wisdom_total_Score;
  engine::Property<int> Wisdom_Select_Channel;
  int Wisdom_Init_Ver = 0;  // 1 once the season was reset
};
