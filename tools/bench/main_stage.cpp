// What the main stage takes of a core where there is no graphics chip, from the last touch on: the icons fade after ten
// seconds, and the camera draws nearer. A player who watches sees every second frame.
#include <benchmark/benchmark.h>

#include "bench/once.h"
#include "engine/objects/app.h"
#include "stand/stand.h"

namespace {

using namespace engine;

void MainStagePicture(benchmark::State& state, PlayerKind player) {
  constexpr int kSeconds = 20, kPicturesASecond = 30;
  Stand stand;
  stand.StartInMainScene(player);
  App app(stand.world, {.title = "stage"});
  const auto second = [&] {  // the work of all threads
    return Timed(CLOCK_PROCESS_CPUTIME_ID, [&] {
      for (int i = 0; i < kPicturesASecond; ++i) {
        stand.Frames(2);
        app.Paint();
      }
    });
  };
  second();  // in which most drawings are made
  double all = 0, dearest = 0;
  for (int i = 0; i < kSeconds; ++i) {
    const double worked = second();
    all += worked;
    dearest = std::max(dearest, worked);
  }
  for (auto _ : state) state.SetIterationTime(all / kSeconds / kPicturesASecond);
  state.counters["percent_of_a_core"] = 100 * all / kSeconds;
  state.counters["dearest_second"] = 100 * dearest;
}

BENCHMARK_CAPTURE(MainStagePicture, NewPlayer, PlayerKind::New)->Apply(Once);
BENCHMARK_CAPTURE(MainStagePicture, LatePlayer, PlayerKind::Late)->Apply(Once);

}  // namespace
