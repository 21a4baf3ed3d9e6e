#include <benchmark/benchmark.h>

#include "battle/stage/kill_reward.h"
#include "progress/quest.h"
#include "stand/stand.h"

namespace {

// While the quest counts kills; the difference is what the panel costs.
void KillWithQuestPanel(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene();
  stand.game.Of<Quest>().Sub_Index = 2;
  stand.world.FindName("퀘스트패널")->Show(state.range(0) != 0);
  for (auto _ : state) CountKill(1);
}
BENCHMARK(KillWithQuestPanel)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
