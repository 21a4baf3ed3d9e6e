#pragma once
#include "goods/reword.h"

// What a band of the stage ranking is paid.
struct 스테이지보상 {
  std::string 순위내용;
  Reword reward{};
  int 보상 = 0;
};

struct RankingRewards {
  std::vector<스테이지보상> 스테이지보상Data_List;
};
