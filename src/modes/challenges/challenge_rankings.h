#pragma once
#include "backend/backend.h"

// The ids of the rankings of the main stage, the tower of trial and the swordsman's path. Each server has a service of
// its own, so one id serves all.
inline constexpr const char* kStageRanking = "stage";
inline constexpr const char* kTestTowerRanking = "test_tower";
inline constexpr const char* kSwordsmanRanking = "swordsman_path";

// What a week of the stage ranking pays, the best rank first.
std::vector<backend::Ranking::Reward> StageRankingRewards();

// The weekly rankings take no scores on Monday before 09:00.
bool IsMondayLockout();
// Reads the player's rank in the tower into `시험의탑_CurrentRank`; also done every ten minutes.
void 시험의탑_랭킹불러오기();
