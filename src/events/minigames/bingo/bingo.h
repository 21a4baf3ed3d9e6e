#pragma once
#include "goods/reword.h"

// The bingo board of 5 × 5 cells and its 12 lines: rows, columns, diagonals.
struct Bingo {
  // The rewards of the lines in a new random order.
  static std::array<_Reword_Item, 12> Set_LineClear_Item();

  std::array<int, 25> Bingo_ClearList{};        // 1 for an opened cell
  std::array<int, 12> Bingo_RewardCheckList{};  // 1 for a claimed line
  std::array<_Reword_Item, 12> Bingo_rewardList;
};
