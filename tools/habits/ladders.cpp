#include "battle/stage/stage.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/roster.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladders/training_school.h"
#include "modes/challenges/raid/raid.h"
#include "modes/challenges/teacher/teacher_wisdom.h"
#include "modes/hub/hub_tile.h"
#include "shell/public_library.h"
#include "stand/habit.h"

namespace {

const std::array kLadders{&kChallengeCave, &kTeacher, &kAltar, &kTrainingSchool, &kMineRun, &kSkyIsland,
                          &kSwordsmanPath, &kTower,   &kRaid};

// He climbs every open ladder until he loses, and tries again once he has come further on the main stage.
struct Ladders : Habit {
  using Habit::Habit;
  static constexpr int kMostInARow = 20;  // or the main stage would wait for hours; he goes on at his next visit
  int tried_at = 0;                       // the stage
  int in_a_row = 0;
  bool broke_off = false;

  int StageNow() const { return game.stage->current_Stage; }
  bool IsOpen() const override { return StageNow() >= 10; }

  void EachDay() override {
    if (!kRaid.tile.IsOpen() || IsRaidResting() || !RenewRaid()) return;
    player.PlayRun([&] { EnterRaid(std::min(game.Of<RaidState>().allRadeMonster_ClearFloor, kRaid.floors() - 1)); });
  }
  void EachVisit() override {
    if (broke_off || StageNow() > tried_at) ClimbAll();
    RollWisdom();
  }
  void Often() override {
    constexpr int kMuchFurther = 50;
    if (StageNow() >= tried_at + kMuchFurther) ClimbAll();
  }

  void ClimbAll() {
    tried_at = StageNow();
    broke_off = false;
    if (kTrainingSchool.tile.IsOpen()) LineUp();
    for (const Ladder* ladder : kLadders) {
      if (ladder->post || !ladder->tile.IsOpen() || ladder->IsAtTop()) continue;
      in_a_row = 0;
      player.PlayRun([&] { ladder->Enter(); });
    }
    const ChallengeStage& record = *game.challengeStage;
    in_a_row = 0;
    if (kTower.tile.IsOpen()) player.PlayRun([&] { kTower.Enter(record.TestTower_BeforeFloor); });
    in_a_row = 0;
    for (int best = -1;
         kSwordsmanPath.tile.IsOpen() && in_a_row < kMostInARow && best < record.Swordsman_BeforeFloor;) {
      best = record.Swordsman_BeforeFloor;
      player.PlayRun([&] { kSwordsmanPath.Enter(std::min(best, kSwordsmanPath.floors() - 1)); });
    }
  }

  void LineUp() {
    const MercenaryState& mercenaries = game.Of<MercenaryState>();
    for (const SoldierType soldier : kAllSoldiers) {
      const int number = std::to_underlying(soldier);
      const auto& team = mercenaries.Soldier_SlotList;
      const bool is_free = number != mercenaries.Soldier_Current_Index && !std::ranges::count(team, number);
      if (is_free && mercenaries.Solider_Use_Possible(soldier) && std::ranges::count(team, 0)) JoinSchoolTeam(soldier);
    }
  }

  // Without tickets for locks, he stops once any line is good.
  void RollWisdom() {
    const auto& lines = game.Of<TeacherWisdomState>().TeacherWidom_List;
    const auto content = [&] {
      using Rate = TeacherWisdomState::스승의지혜_Rate;
      const auto open = std::span(lines).first(OpenWisdomLines());
      return std::ranges::count(open, Rate::Zero, &WisdomLine::Rate) == 0 &&
             std::ranges::any_of(open, [](const WisdomLine& line) { return line.Rate >= Rate::A; });
    };
    const _Reword_Item books = 재설정비용({}).front();
    while (OpenWisdomLines() > 0 && !content() && Publiclibrary::재화구매가능확인(books.reword, books.Count) &&
           재설정_함수({})) {
    }
  }

  bool Answer(engine::Object& popup) override {
    const auto ladder =
        std::ranges::find(kLadders, popup.name, [](const Ladder* row) { return std::string(row->success); });
    if (ladder == kLadders.end()) return false;
    if (game.IsChangingScene()) return true;
    const bool enough = ++in_a_row >= kMostInARow;
    broke_off |= enough;
    if (enough || !(*ladder)->leads_on || !(*ladder)->EnterNext()) game.InStartFadeAnim("MainScene");
    return true;
  }

  void Report(Json& line) const override {
    for (const Ladder* ladder : kLadders) line["floors"][ladder->scene] = *ladder->floor();
  }
};

const HabitEntry kHabit(HabitTurn::Fight, MakeHabit<Ladders>);

}  // namespace
