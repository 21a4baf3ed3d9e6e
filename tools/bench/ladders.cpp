#include <benchmark/benchmark.h>

#include "modes/challenges/challenge_stage.h"
#include "stand/stand.h"

namespace {

// The whole flock, harmless and too tough to fall, without drawing.
void SkyIslandFrame(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  ChallengeStage& record = stand.game.Of<ChallengeStage>();
  record.SkylandMonsters.at(record.Skyland_Floor) = {.Hp = engine::Power(10, 300), .Damage = 0};
  stand.GoTo("SkyIsland");
  stand.Wait(3);
  for (auto _ : state) stand.Frames(1);
}
BENCHMARK(SkyIslandFrame)->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace
