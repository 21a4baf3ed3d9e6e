#pragma once
#include <benchmark/benchmark.h>

// For what measures its time itself, in one run.
inline void Once(benchmark::internal::Benchmark* row) {
  row->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}

// In seconds.
inline double Timed(clockid_t clock, const std::function<void()>& work) {
  timespec from, to;
  clock_gettime(clock, &from);
  work();
  clock_gettime(clock, &to);
  return static_cast<double>(to.tv_sec - from.tv_sec) + static_cast<double>(to.tv_nsec - from.tv_nsec) * 1e-9;
}

// What the game does in its own thread is timed by that thread's clock, which other programs hardly disturb.
inline double Worked(const std::function<void()>& work) { return Timed(CLOCK_THREAD_CPUTIME_ID, work); }
