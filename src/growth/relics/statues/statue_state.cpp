#include "growth/relics/statues/statue_state.h"

#include "growth/abilities/ability_state.h"
#include "growth/relics/statues/statues.h"
#include "server/tables/table.h"
#include "shell/game_manager.h"

static const TableOf<StatueState> kStatues({"Contents", 2}, [](auto& table) {
  table.Object("Statue", [](auto& object) {
    object.Each(Numbered("Statue_", 6), &StatueState::Statue).Within(0, StatueStep::kMax_Step);
  });
});

StatueState::StatueState() {
  constexpr size_t kOfAbilities = 2;
  Statue[kOfAbilities].SetEffect([](const int&) {
    const AbilityState& abilities = Game().Of<AbilityState>();
    abilities.Ability_Apply(abilities.Ability_Apply_Number);
  });
}

int StatueState::조각상_능력치(int number, int step) {
  struct Bonus {
    std::array<int, 4> by_quarter;  // of a cycle of twelve steps
    int third_cycle = 1;            // how many times as much it gives from step 25 on
  };
  static constexpr std::array<Bonus, 6> kBonuses = {{{{4, 8, 15, 23}},
                                                     {{16, 32, 48, 69}, 3},
                                                     {{25, 50, 75, 110}},
                                                     {{32, 64, 96, 141}, 5},
                                                     {{5, 10, 15, 20}},
                                                     {{13, 26, 39, 56}}}};
  const Bonus& bonus = kBonuses.at(number - 1);
  int percent = 0;
  for (int i = 0; i < std::min(step, 36); ++i)
    percent += bonus.by_quarter[i % 12 / 3] * (i < 24 ? 1 : bonus.third_cycle);
  return percent;
}
