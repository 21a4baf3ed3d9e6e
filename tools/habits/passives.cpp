#include "growth/passives/passive_nodes.h"
#include "player/player_info.h"
#include "stand/feature.h"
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

const FeatureEntry kPassiveFeature({.name = "passives",
                                    .progress = [] { return Sum(PassiveNode::All(), &PassiveNode::Level); },
                                    .top = [] { return Sum(PassiveNode::All(), &PassiveNode::maxCount); }});
const FeatureEntry kPassiveTiers([] {
  Features all;
  const auto passives = PassiveNode::All();
  for (int tier = 2;; ++tier) {
    const auto first = std::ranges::find(passives, tier, &PassiveNode::tier);
    if (first == passives.end()) return all;
    all.push_back({engine::Format("passive tier {0}", tier), [first] { return first->IsOpen(); }});
  }
});

}  // namespace
