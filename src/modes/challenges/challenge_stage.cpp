#include "modes/challenges/challenge_stage.h"

#include "engine/base/numbers.h"

int ChallengeStage::TestTowerLevels() const {
  int levels = 0;
  for (const TestTowerMonster_Struct& monster : TestTowerMonsters) levels = std::max(levels, monster.Level);
  return levels;
}

ChallengeStage::TeacherBuff ChallengeStage::Teacher_Get_Buff() const {
  struct Floor {
    int digits, zeros;  // of the pure attack
    int boss, adventurer;
  };
  // clang-format off
  static constexpr Floor kFloors[] = {
      {},
      {1, 11, 0, 0}, {2, 12, 0, 0}, {11, 13, 0, 0}, {2, 21, 0, 0}, {45, 21, 0, 0},
      {22, 22, 0, 0}, {6, 23, 0, 0}, {6, 23, 20, 0}, {14, 23, 20, 0}, {2, 24, 20, 0},
      {2, 24, 40, 0}, {2, 24, 60, 0}, {25, 24, 60, 0}, {18, 27, 60, 0}, {18, 27, 100, 0},
      {1, 29, 100, 0}, {1, 29, 130, 0}, {1, 29, 160, 0}, {1, 29, 190, 0}, {1, 29, 230, 0},
      {1, 29, 300, 0}, {1, 29, 300, 30}, {1, 29, 300, 65}, {1, 29, 300, 110}, {1, 29, 300, 170},
      {1, 29, 300, 240}, {1, 29, 300, 330}, {1, 29, 300, 440}, {1, 29, 300, 570}, {2, 29, 300, 630},
      {5, 29, 300, 660}, {1, 30, 300, 690}, {15, 29, 300, 720}, {2, 30, 300, 750}, {25, 29, 300, 800},
      {3, 30, 300, 850}, {35, 29, 300, 900}, {4, 30, 300, 950}, {45, 29, 300, 1000},
  };
  // clang-format on
  constexpr int kLast = std::size(kFloors);
  const int floor = std::max<int>(Teacher_Floor, 0);
  if (floor >= kLast) return {5 * engine::Power(10, 30), 300, 50 * floor - 900};
  const auto& [digits, zeros, boss, adventurer] = kFloors[floor];
  return {digits * engine::Power(10, zeros), boss, adventurer};
}
