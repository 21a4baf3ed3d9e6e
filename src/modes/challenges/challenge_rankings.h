#pragma once
#include "backend/backend.h"
#include "goods/reword.h"
#include "server/tables/table_name.h"

// The rankings of the main stage, the tower of trial and the swordsman's path, and what all ranked modes share. They
// end with the week and rest while `IsMondayMorning()` (hub_tile.h).

constexpr const char* kStageRanking = "stage";  // its rows show "GD_MaxDamage" too, as the table "Stage" stores it
constexpr const char* kTestTowerRanking = "test_tower";  // "TestTower_ClearTime"; `Change_To_Floor` reads its scores
constexpr const char* kSwordsmanRanking = "swordsman_path";  // "Swordsman_ClearTime"; the same

constexpr int kTowerFloors = 300, kPathFloors = 1000;
constexpr int kPathStage = 500;  // at which its first floor can be won

// What the service pays, and `BandsOfRanking` shows: `RewardBands(Reword::스피넬, {{3, 500}, {kAllOtherRanks, 100}})`.
struct RankBand {
  int last_rank, count;
};
constexpr int kAllOtherRanks = std::numeric_limits<int>::max();
std::vector<backend::Ranking::Reward> RewardBands(Reword goods, std::initializer_list<RankBand> bands);

std::vector<backend::Ranking::Reward> StageRankingRewards();

// For a transaction: writes these columns of the player's row and enters their score into the ranking. Elsewhere, take
// PostScore.
backend::Request ScorePost(const std::string& ranking, TableName table, const Json& columns);

// The floor, from 1, followed by the seconds that were left and their hundredths.
int64_t CurrentFloor_Plus_Time(int clear_Floor, float clear_Time);

// What has come of a cleared floor. One below the best changes nothing; see PostScore for what is posted later.
enum class Upload { BelowBest, Done, Later };
Upload TestTower_DataSave(float ClearTime);  // with the seconds that were left
Upload Swordsman_DataSave(float ClearTime);

void Stage_DataSave();  // posts a stage that this week's ranking doesn't have yet
void 시험의탑_랭킹불러오기();
