#pragma once
#include "goods/reword.h"

// An attendance board: each day of the server it pays the next of its rewards, however long the player was away.
struct Board {
  std::span<const _Reword_Item> rewards;
  int (*claimed_days)();  // of the running round
  bool (*is_due)();
  bool (*claim)();
};

const Board& DailyBoard();  // begins anew after its last day
const Board& EventBoard();  // ends with it
