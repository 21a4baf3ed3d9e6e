#pragma once
#include "goods/reword.h"

// What the event pays for the time that is played.
struct PlayTimeRewards {
  struct 접속보상데이터 {
    int 필요누적시간 = 0;
    Reword 보상타입{};
    int 보상수량 = 0;
    bool 유료보상 = false;  // on the paid track
  };

  std::vector<접속보상데이터> 접속보상차트데이터;
  int 접속누적시간 = 0;
  std::vector<bool> 접속보상수령목록;  // by reward
  engine::Property<bool> 접속상품구매;
};
