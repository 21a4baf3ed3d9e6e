#include <benchmark/benchmark.h>

#include "modes/mine/gems.h"
#include "modes/mine/mine_state.h"
#include "player/player_info.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

void LargestGemDraw(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    stand.game.playerInfo->Mine_Crystal = kMineStore.back().Price;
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

void OpenGems(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    PopupManager::Open_PopUP("보석");
    stand.Frames(1);
    PopupManager::AllClose_PopUp();
  }
}
BENCHMARK(OpenGems)->Unit(benchmark::kMillisecond);

}  // namespace
