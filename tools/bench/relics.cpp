/*
 * Times DistributeDraws for 5000 draws over five points, which start at zero again in every pass.
 */
#include <benchmark/benchmark.h>

#include "growth/relics/relic_draws.h"

namespace {

void FiveThousandDraws(benchmark::State& state) {
  for (auto _ : state) {
    std::array<int, 5> points{};
    benchmark::DoNotOptimize(DistributeDraws(points, 2000, 5000));
  }
}
BENCHMARK(FiveThousandDraws)->Unit(benchmark::kMicrosecond);

}  // namespace
