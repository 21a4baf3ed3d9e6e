#include "player/player_info.h"

#include "modes/challenges/adventurer_grade.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/hub/mode_visits.h"
#include "player/stats/calculate_manager.h"
#include "server/play.h"
#include "server/save.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"

static const RecordOf<PlayerInfo, PlayerGoods, PlayerJob> kRecord;

PlayerInfo::PlayerInfo() {
  swordsmanship_Level.SetEffect([this](const int& level) { ApplyLevel(level); });
  exp.SetEffect([this](uint64_t& value) { ApplyExp(value); });
}

void PlayerInfo::ApplyLevel(int level) {
  MaxExp = Exp_Table(level);
  if (IsInPlay()) ApplyLevelInPlay(level);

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
  Effect_Apply_Cal(SelectSword, level);
  if (!game.Of<ModeVisits>().Fisrt_login) {
    game.Of<ModeVisits>().Fisrt_login = true;
    Save();
  }
  Tell(Deed::LevelReached, level);
}

void PlayerInfo::ApplyExp(uint64_t& value) {
  if (!IsInPlay() || value < MaxExp) return;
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
