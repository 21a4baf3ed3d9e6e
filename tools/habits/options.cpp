#include "shell/local_data.h"
#include "stand/habit.h"

namespace {

// After his first week he has seen enough of the damage numbers and the attack effects, which are a sixth of the work
// of a simulation.
struct Options : Habit {
  using Habit::Habit;
  static constexpr double kWeek = 7 * 86'400;

  bool IsOpen() const override { return player.Played() >= kWeek; }
  void EachVisit() override {
    if (!*game.Of<LocalData>().Is_DamageTextOff) game.Of<LocalData>().Is_DamageTextOff = true;
    if (*game.Of<LocalData>().Is_AttackEffect) game.Of<LocalData>().Is_AttackEffect = false;
  }
};

const HabitEntry kOptions(HabitTurn::Claim, MakeHabit<Options>);

}  // namespace
