#include <benchmark/benchmark.h>

#include "engine/objects/app.h"
#include "growth/arcana/arcana_stat.h"
#include "growth/pets/pet_state.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// From the tap to the end of the first frame, without drawing.
void OpenArcanaPopup(benchmark::State& state, const char* name) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    engine::Object& popup = PopupManager::Open_PopUP_WithObj(name);
    stand.Frames(1);
    popup.GetRect();
    state.PauseTiming();
    PopupManager::AllClose_PopUp();
    stand.Frames(1);
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(OpenArcanaPopup, artifacts, "아티펙트")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenArcanaPopup, tarot_stars, "타로스타")->Unit(benchmark::kMillisecond);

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
