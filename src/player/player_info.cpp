#include "player/player_info.h"

#include "events/event_missions.h"
#include "growth/weapon/weapon.h"
#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/hub/mode_visits.h"
#include "player/stats/calculate_manager.h"
#include "progress/guides/guides.h"
#include "progress/mission.h"
#include "progress/quest.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

static const RecordOf<PlayerInfo, PlayerGoods, PlayerJob> kRecord;

PlayerInfo::PlayerInfo() {
  swordsmanship_Level.SetEffect([this](const int& level) { ApplyLevel(level); });
  exp.SetEffect([this](uint64_t& value) { ApplyExp(value); });
}

void PlayerInfo::ApplyLevel(int level) {
  MaxExp = Exp_Table(level);
  if (DataManager::IsComplete()) ApplyLevelInPlay(level);

  CalculateManager& slots = Game().Of<CalculateManager>();
  const 모험가_등급 grade = Get_SwordsmanRank(level);
  const int floor = Change_To_Floor(Game().Of<ChallengeStage>().Swordsman_BestFloor);
  slots.Swordsman_Exp = 검사의길경험치버프(grade, floor);
  const TowerBuff tower = TestTowerBuff(grade);
  slots.testTower_Final_Gold = tower.final_gold;
  slots.TestTower_Exp = tower.exp;
  slots.testTower_Property_Exp = tower.element_exp;
  slots.testTower_Gold = tower.gold;
}

void PlayerInfo::ApplyLevelInPlay(int level) {
  const GameManager& game = Game();
  Damage_Apply_Cal(Current_Swordsmanship, level);
  if (game.Of<Weapon>().Weapon_Type <= 50) game.Of<Quest>().반복퀘스트카운팅(1, 1);
  if (!game.Of<ModeVisits>().Fisrt_login) {
    game.Of<ModeVisits>().Fisrt_login = true;
    DataManager::instance->Server_Save();
  }

  // The growth guides follow one another.
  if (level == kFastGrowthLevel) game.Of<HearthmarkQuest>().GrowthQuest_Icon_HearthmarkQuest_Change(1);
  if (level == kSupportBoardLevel) {
    game.Of<HearthmarkQuest>().AdventureSupportAttendance_StartDate = DataManager::Now().Date();
    game.Of<HearthmarkQuest>().GrowthQuest_Icon_HearthmarkQuest_Change(2);
    DataManager::instance->Server_Save();
  }
}

void PlayerInfo::ApplyExp(uint64_t& value) {
  if (!DataManager::IsComplete() || value < MaxExp) return;
  const GameManager& game = Game();
  while (value >= MaxExp) {
    value -= MaxExp;
    ++swordsmanship_Level;
    ++Passive_Current_point;
    CountForEventMissions(EventDeed::레벨업하기);
    game.Of<Mission>().Get_Mission(MissionList::미션5번, 1);
  }
  PlayerAnimation_LevelUpEvent();
}

void PlayerInfo::Get_Passive_Point() {
  Load_Passive_Count();
  Passive_Current_point = swordsmanship_Level;
}
