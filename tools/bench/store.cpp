#include <benchmark/benchmark.h>

#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// Made, laid out and through its first frame.
void StoreScreenOpens(benchmark::State& state, const char* name) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    benchmark::DoNotOptimize(PopupManager::Open_PopUP_WithObj(name).GetRect());
    stand.Frames(1);
    PopupManager::Close_PopUp();
  }
}
BENCHMARK_CAPTURE(StoreScreenOpens, shop, "상점")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(StoreScreenOpens, wardrobe, "코스튬")->Unit(benchmark::kMillisecond);

}  // namespace
