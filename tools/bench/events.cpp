#include <benchmark/benchmark.h>

#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// A popup and then its odds: made, laid out and through their first frames.
void OpensWithOdds(benchmark::State& state, const char* name) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    PopupManager::Open_PopUP(name);
    stand.Frames(1);
    stand.Tap("확률", 0);
    stand.Frames(1);
    PopupManager::AllClose_PopUp();
  }
}
BENCHMARK_CAPTURE(OpensWithOdds, LetterExchange, "Event_Collections_Exchange")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpensWithOdds, JuneDraw, "GiftofJune_Info")->Unit(benchmark::kMillisecond);

}  // namespace
