#include "growth/mercenaries/mercenary_state.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/teacher/teacher_wisdom_state.h"
#include "modes/hub/mode_visits.h"
#include "modes/mine/mine_state.h"
#include "stand/late_player.h"

namespace {

const LateLines kLadders(LateTurn::Features, [](GameManager& game) {
  ChallengeStage& record = game.Of<ChallengeStage>();
  record.Challenge_CurrentNumber = 612;
  record.Teacher_Floor = 31;
  record.Darkness_Floor = 95;
  record.SoldierSchool_Floor = 120;
  record.Skyland_Floor = 24;
  game.Of<MineState>().Mine_Floor = 540;

  record.Swordsman_BestFloor = 240'3150;
  record.Swordsman_BeforeFloor = 240;
  record.Swordsman_ClearTime = "28.50";
  record.TestTower_BestFloor = 24'1275;
  record.TestTower_BeforeFloor = 24;
  record.TestTower_ClearTime = "47.25";
  std::ranges::copy(std::array{9, 9, 4}, record.TestTower_ClearFloors.begin());

  game.Of<MercenaryState>().Soldier_SlotList = {1, 2, 0, 3};

  using Wisdom = TeacherWisdomState;
  using enum Wisdom::스승의지혜_Pattern;
  using enum Wisdom::스승의지혜_옵션능력치;
  auto& lines = game.Of<Wisdom>().TeacherWidom_List;
  lines[0] = {{칼, 갑옷, 칼}, Wisdom::스승의지혜_Rate::S, 현재무기공격력};
  lines[1] = {{목걸이, 목걸이, 갑옷}, Wisdom::스승의지혜_Rate::C, 회피율};
  lines[2] = {{칼, 목걸이, 갑옷}, Wisdom::스승의지혜_Rate::E, 순수HP증가};

  ModeVisits& seen = game.Of<ModeVisits>();
  seen.ChallengeMonster_UI = seen.Teacher_UI = seen.Darkness_UI = seen.SoldierSchool_UI = 1;
  seen.Mine_UI = seen.SkyLand_UI = seen.Swordsman_UI = seen.TestTower_UI = 1;
});

}  // namespace
