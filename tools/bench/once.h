#pragma once
#include <benchmark/benchmark.h>

// For what measures its time itself, in one run.
inline void Once(benchmark::internal::Benchmark* row) {
  row->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
