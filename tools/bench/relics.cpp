#include <benchmark/benchmark.h>

#include "growth/relics/relic_draws.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

void FiveThousandDraws(benchmark::State& state) {
  for (auto _ : state) {
    std::array<int, 5> points{};
    benchmark::DoNotOptimize(DistributeDraws(points, 2000, 5000));
  }
}
BENCHMARK(FiveThousandDraws)->Unit(benchmark::kMicrosecond);

// The fullest screen of the relic menu: made, laid out and through its first frame.
void RelicScreenOpens(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    engine::Object& popup = PopupManager::Open_PopUP_WithObj("유물팝업");
    benchmark::DoNotOptimize(popup.GetRect());
    stand.Frames(1);
    PopupManager::Close_PopUp();
  }
}
BENCHMARK(RelicScreenOpens)->Unit(benchmark::kMillisecond);

}  // namespace
