#include <benchmark/benchmark.h>

#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "player/player_info.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// One roll of a run, and the frame in which the popup lays out its lines anew.
void AutomaticRoll(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  PopupManager::Open_PopUP("어빌리티");
  AutoRoll run;
  run.locks = {true, true};
  run.wishes[Ablity_type::최종치명타피해량] = Ablity_Rate::SS;  // never met, since that line is locked
  for (auto _ : state) {
    if (!run.Step()) {
      state.PauseTiming();
      stand.game.Of<PlayerInfo>().spinel = 2 * AutoRoll::kBudget;
      run.Begin().Run();
      state.ResumeTiming();
    }
    stand.game.Of<AbilityState>().Ability_Apply_Number = run.preset;  // which the popup follows
    stand.Frames(1);
  }
}
BENCHMARK(AutomaticRoll)->Unit(benchmark::kMicrosecond);

}  // namespace
