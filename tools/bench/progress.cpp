#include <benchmark/benchmark.h>

#include "battle/stage/kill_reward.h"
#include "progress/quest.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// From the tap to the end of the first frame, and the closing.
void OpenWindow(benchmark::State& state, const char* name) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    PopupManager::Open_PopUP(name);
    stand.Frames(1);
    PopupManager::AllClose_PopUp();
  }
}
BENCHMARK_CAPTURE(OpenWindow, missions, "미션")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWindow, passes, "패스")->Unit(benchmark::kMillisecond);

// While the quest counts kills; the difference is what the panel costs.
void KillWithQuestPanel(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene();
  stand.game.quest->Sub_Index = 2;
  stand.world.FindName("퀘스트패널")->Show(state.range(0) != 0);
  for (auto _ : state) CountKill(1);
}
BENCHMARK(KillWithQuestPanel)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
