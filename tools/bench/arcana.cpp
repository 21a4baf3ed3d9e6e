#include <benchmark/benchmark.h>

#include "engine/objects/app.h"
#include "growth/arcana/arcana_stat.h"
#include "growth/pets/pet_state.h"
#include "stand/stand.h"

namespace {

// A drawn frame of a fight: without (0) and with (1) both pets and a card's figure.
void DrawCompanions(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  engine::App app(stand.world, {.title = "bench"});
  PetState& pets = stand.game.Of<PetState>();
  pets.Radu.Is_Pet_Oepn = pets.MoRi.Is_Pet_Oepn = state.range(0) == 1;
  if (state.range(0) == 1) {
    ArcanaStat::아르카나관리이벤트(true);
    stand.WaitUntil([&] { return stand.world.FindName("halo") != nullptr; }, 30);
  }
  for (auto _ : state) app.Draw();
}
BENCHMARK(DrawCompanions)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
