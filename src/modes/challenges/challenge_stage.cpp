#include "modes/challenges/challenge_stage.h"

int ChallengeStage::TestTowerLevels() const {
  int levels = 0;
  for (const TestTowerMonster_Struct& monster : TestTowerMonsters) levels = std::max(levels, monster.Level);
  return levels;
}
