/*
 * Measures a draw of the last entry in the gem store, and the fusing of all gems. Both set their
 * stock anew in each pass, so that no pass starts with what the one before has left.
 */
#include <benchmark/benchmark.h>

#include "modes/mine/gems.h"
#include "modes/mine/mine_state.h"
#include "player/player_info.h"
#include "stand/stand.h"

namespace {

void LargestGemDraw(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    stand.game.Of<PlayerInfo>().Mine_Crystal = kMineStore.back().Price;
    DrawGems(kMineStore.back());
  }
}
BENCHMARK(LargestGemDraw)->Unit(benchmark::kMillisecond);

void FuseAllGems(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    stand.game.Of<MineState>().Mine_Crystal_Count_List.fill(999);
    All_Synthesis();
    stand.Frames(1);
  }
}
BENCHMARK(FuseAllGems)->Unit(benchmark::kMillisecond);

}  // namespace
