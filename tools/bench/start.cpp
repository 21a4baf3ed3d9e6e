#include <benchmark/benchmark.h>

#include "backend/request.h"
#include "engine/base/device.h"
#include "engine/base/temporary_folder.h"
#include "engine/objects/world.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

namespace {

using namespace engine;
using Steady = std::chrono::steady_clock;

// From the accepted touch on the title to the way into the main scene, at sixty frames a second. The waits that belong
// to it, two and a half seconds, don't count.
double SecondsOfStart(const std::filesystem::path& folder) {
  device::SetDataFolder(folder);
  Clock clock;
  GameManager game;
  DataManager data;
  World world(clock);
  game.Start();
  data.Start();
  const auto begin = Steady::now();
  data.Connect().SignIn();
  data.Server_Date_Load();
  auto next_frame = begin;
  while (!data.Is_Complete && !data.Load_Error) {
    world.Frame();
    next_frame = std::max(next_frame + std::chrono::microseconds(16667), Steady::now());
    std::this_thread::sleep_until(next_frame);
  }
  return std::chrono::duration<double>(Steady::now() - begin).count() - 2.5;
}

void Start(benchmark::State& state, bool known) {
  for (auto _ : state) {
    const TemporaryFolder folder;
    if (known) SecondsOfStart(folder.path);
    state.SetIterationTime(SecondsOfStart(folder.path));
  }
}
BENCHMARK_CAPTURE(Start, NewPlayer, false)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, KnownPlayer, true)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
