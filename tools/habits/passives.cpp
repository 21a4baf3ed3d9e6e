#include "growth/passives/passive_nodes.h"
#include "player/player_info.h"
#include "stand/habit.h"

namespace {

// Spends every point on the first passive of the list that takes it.
struct Passives : Habit {
  using Habit::Habit;

  void Often() override {
    for (const PassiveNode& node : PassiveNode::All()) node.ClickEvent(game.Of<PlayerInfo>().Passive_Current_point);
  }
};

const HabitEntry kPassives(HabitTurn::Spend, MakeHabit<Passives>);

}  // namespace
