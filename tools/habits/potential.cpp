#include "player/potential.h"

#include "player/player_info.h"
#include "player/potential_actions.h"
#include "stand/habit.h"

namespace {

// Raises the lowest of the seven a few times a day, and awakens when he may.
struct Potentials : Habit {
  using Habit::Habit;
  static constexpr int kMostADay = 7;

  bool IsOpen() const override { return game.playerInfo->swordsmanship_Level >= kPotentialLevel; }
  void EachDay() override {
    const Potential& potential = *game.potential;
    const auto& levels = potential.잠재능력_강화단계들;
    for (int i = 0; i < kMostADay; ++i) {
      const auto lowest = std::ranges::min_element(levels, {}, [](const auto& level) { return *level; });
      if (!StatReinforce(static_cast<size_t>(lowest - levels.begin())).Run()) break;
    }
    if (PotentialAwakening().WouldRun()) PotentialAwakening().Run();
  }
  void Report(Json& line) const override { line["potential_levels"] = game.potential->잠재능력강화총합(); }
};

const HabitEntry kHabit(HabitTurn::Spend, MakeHabit<Potentials>);

}  // namespace
