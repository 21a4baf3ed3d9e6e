#include "battle/stage/stage.h"
#include "stand/habit.h"

namespace {

// Calls the stage's boss. After a defeat he grows for a while, longer each time; but until a visit has
// brought a stage, he tries again at once.
struct Bosses : Habit {
  using Habit::Habit;
  static constexpr double kLeastPatience = 15, kMostPatienceAtFirst = 30, kMostPatience = 600;
  int reached = 0;
  double next_try = 0, patience = 0;

  void EachVisit() override { next_try = patience = 0; }
  void Often() override {
    Stage& stage = game.Of<Stage>();
    if (stage.current_Stage > reached) {
      reached = stage.current_Stage;
      next_try = patience = 0;
    }
    if (!player.wants_boss()) {
      stage.BossTurn = false;
    } else if (!stage.BossTurn && player.Played() >= next_try) {
      patience = std::clamp(patience * 2, kLeastPatience, player.IsNew() ? kMostPatienceAtFirst : kMostPatience);
      if (!player.HasNewStage()) patience = kLeastPatience;
      next_try = player.Played() + patience;
      stage.BossTurn = true;
    }
  }
};

const HabitEntry kBosses(HabitTurn::Fight, MakeHabit<Bosses>);

}  // namespace
