#include "player/player_info.h"

#include "engine/numbers.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_stage.h"
#include "player/calculate_manager.h"
#include "progress/quest.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

PlayerInfo::PlayerInfo() {
  swordsmanship_Level.SetEffect([this](const int& level) { ApplyLevel(level); });
  exp.SetEffect([this](uint64_t& value) { ApplyExp(value); });
}

uint64_t PlayerInfo::Exp_Table(int level) {
  // square * L^2 + slope * L - less. The lower levels are calculated in single precision, which players' exp relies on.
  struct Band {
    int first;
    int square;
    int slope;
    int64_t less;
  };
  static constexpr Band kBands[] = {
      {std::numeric_limits<int>::min(), 5, 5, -200},
      {41, 10, 15, 8'500},
      {81, 20, 28, 75'000},
      {121, 35, 40, 300'000},
      {161, 40, 50, 400'000},
      {201, 70, 85, 1'500'000},
      {301, 100, 125, 4'000'000},
      {1'000, 300, 500, 202'000'000},
      {4'000, 1'000, 1'500, 11'214'000'000},
      {24'000, 3'500, 3'500, 1'600'000'000'000},
      {70'000, 7'500, 7'500, 21'200'000'000'000},
      {150'000, 59'000, 59'000, 1'078'788'589'934'592},
      {180'000, 65'000, 65'000, 936'580'000'000'000},
  };
  if (level == 1) return 200;
  if (level == 2) return 230;
  const Band& band = *std::prev(std::ranges::upper_bound(kBands, level, {}, &Band::first));
  if (level >= 1'000) {
    const auto l = static_cast<uint64_t>(level);
    return band.square * l * l + band.slope * l - static_cast<uint64_t>(band.less);
  }
  const auto l = static_cast<float>(level);
  const float value = static_cast<float>(int64_t{band.slope} * level) + l * l * static_cast<float>(band.square);
  return engine::Truncate<uint64_t>(value - static_cast<float>(band.less));
}

void PlayerInfo::ApplyLevel(int level) {
  MaxExp = Exp_Table(level);
  GameManager::instance->quest->QuestInfo_QuestEvent();
  if (DataManager::IsComplete()) Damage_Apply_Cal(Current_Swordsmanship, level);

  CalculateManager& slots = *GameManager::instance->calculateManager;
  const 모험가_등급 grade = Get_SwordsmanRank(level);
  const int floor = Change_To_Floor(GameManager::instance->challengeStage->Swordsman_BestFloor);
  slots.Swordsman_Exp = 검사의길경험치버프(grade, floor);
  const TowerBuff tower = TestTowerBuff(grade);
  slots.testTower_Final_Gold = tower.final_gold;
  slots.TestTower_Exp = tower.exp;
  slots.testTower_Property_Exp = tower.element_exp;
  slots.testTower_Gold = tower.gold;
}

void PlayerInfo::ApplyExp(uint64_t& value) {
  if (!DataManager::IsComplete() || value < MaxExp) return;
  while (value >= MaxExp) {
    value -= MaxExp;
    ++swordsmanship_Level;
    ++Passive_Current_point;
  }
  PlayerAnimation_LevelUpEvent();
}

void PlayerInfo::Get_Passive_Point() {
  Load_Passive_Count();
  Passive_Current_point = swordsmanship_Level;
}
