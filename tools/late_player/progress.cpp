#include "battle/stage/stage.h"
#include "events/event.h"
#include "modes/wisdom/wisdom_cave_state.h"
#include "progress/attendance.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "progress/passes.h"
#include "progress/quest.h"
#include "progress/quests/quest_line.h"
#include "server/game_clock.h"
#include "stand/late_player.h"
#include "store/store.h"

namespace {

// His quest is the next stage that the line asks for.
const LateLines kQuests(LateTurn::Features, [](GameManager& game) {
  const std::vector<Quest_Struct>& line = game.Of<Quest>().Quest_List;
  const auto next = std::ranges::find_if(line, [&](const Quest_Struct& row) {
    return QuestType(row.type) == QuestType::Modes && 컨텐츠_Type(row.detailtype) == 컨텐츠_Type::스테이지 &&
           row.targetcount > *game.Of<Stage>().current_Stage;
  });
  game.Of<Quest>().Main_Index = static_cast<int>(next - line.begin());
});

const LateLines kMissions(LateTurn::Features, [](GameManager& game) {
  using enum AchievementType;
  Mission& mission = game.Of<Mission>();
  mission.Get_Mission(MissionList::미션1번, 123'456);
  mission.Get_Mission(MissionList::미션6번, 420);
  for (size_t category = 0; category < 3; ++category) {
    mission.adventureRoadMissions_[category].AdventureRoadMissionList.front().IsClear = true;
  }
  for (const AchievementType type : {열쇠수집가, 모험의시작, 노련한모험가}) mission.Of(type).IsClear = true;
  mission.Achievement_Number = 노련한모험가;
});

// The passes of the levels behind him are claimed, the first two on both lanes.
const LateLines kPasses(LateTurn::Features, [](GameManager& game) {
  for (size_t i = 0; i < 5; ++i) {
    LevelPass& pass = game.Of<Passes>().Levelpass[i];
    pass.IsBuy = i < 2;
    pass.Free_List.assign(pass.Free_List.size(), true);
    pass.Pay_List.assign(pass.Pay_List.size(), pass.IsBuy);
  }
  game.Of<Passes>().PassInit();
  game.Of<Passes>().Monster_Count = 1500;
  std::fill_n(game.Of<Passes>().Free_Count.begin(), 2, true);
  game.Of<Event>().Event_Monster_Count = 5000;
  std::fill_n(game.Of<Event>().Eventpass_free_List.begin(), 6, true);
  game.Of<Event>().Event_accrue_Goods = 37;
  WisdomCaveState& cave = game.Of<WisdomCaveState>();
  cave.Wisdom_total_Score = cave.WisdomPassData_List.at(3).Score;
  cave.WisdomPassTake_Free_List.assign(cave.WisdomPassData_List.size(), false);
  std::fill_n(cave.WisdomPassTake_Free_List.begin(), 2, true);
});

const LateLines kBoards(LateTurn::Features, [](GameManager& game) {
  game.Of<Attendance>().Attendance_Day = 6;
  game.Of<Attendance>().Event_Attendance_Day = 11;
  game.Of<HearthmarkQuest>().AdventureGuide_StartDate = Now().Date().AddDays(-100);
  game.Of<HearthmarkQuest>().AdventureSupportAttendance_StartDate = Now().Date().AddDays(-7);
  std::fill_n(game.Of<HearthmarkQuest>().AdventureSupportAttendance_ClaerDatas.begin(), 5, true);
});

}  // namespace
