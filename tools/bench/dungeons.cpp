/*
 * Measures sweeps of a thousand runs in two dungeons, and a frame of the gold cave while it is
 * played. The sweeps need only a signed-in player, the frame also the main scene, from which the
 * stand goes to the dungeon.
 */
#include <benchmark/benchmark.h>

#include "battle/run/contents_manager.h"
#include "battle/stage/stage.h"
#include "modes/dungeons/forest/spirit_forest.h"
#include "modes/dungeons/gold_cave/gold_cave.h"
#include "shell/parts/amount_picker.h"
#include "stand/stand.h"

namespace {

constexpr int kRuns = 1000;

void CaveSweep(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    // Set anew for each pass, so that a sweep starts with tickets for all its runs.
    stand.game.Of<Stage>().GD_Ticket = kRuns;
    SweepGoldCave(kRuns, GoldCaveCoin());
    stand.Frames(1);
  }
}
BENCHMARK(CaveSweep)->Unit(benchmark::kMillisecond);

// From the tap to the list of glyphs.
void ForestSweep(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    state.PauseTiming();
    PopupManager::AllClose_PopUp();
    stand.game.Of<Artifact>().Stamina = kRuns * kSweepStamina;
    PopupManager::Open_PopUP("정령의숲입장");
    stand.Frames(1);
    stand.Tap("소탕");
    stand.world.Find<AmountPicker>()->Set(kRuns);
    state.ResumeTiming();
    stand.Tap("소탕하기");
  }
}
BENCHMARK(ForestSweep)->Unit(benchmark::kMillisecond);

void GoldCaveFrame(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  stand.GoTo("GoldDungeon");
  ContentsManager& run = *stand.world.Find<ContentsManager>();
  for (auto _ : state) {
    // A negative loss gives time back, so the run doesn't end while its frames are measured.
    if (run.TimeLeft() < 1) run.Less_Time(-20);
    stand.world.Frame();
  }
}
BENCHMARK(GoldCaveFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
