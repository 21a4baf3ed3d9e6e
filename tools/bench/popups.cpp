#include <benchmark/benchmark.h>

#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// The fullest popup of each feature.
constexpr std::array kPopups{"아티펙트", "타로스타", "비급각성", "보석", "미션", "패스", "유물팝업", "상점", "코스튬"};

// From the tap to the end of the first frame, laid out but not drawn. It has 16 ms.
void OpeningAPopup(benchmark::State& state) {
  const char* name = kPopups.at(state.range());
  state.SetLabel(name);
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    engine::Object& popup = PopupManager::Open_PopUP_WithObj(name);
    stand.Frames(1);
    benchmark::DoNotOptimize(popup.GetRect());
    state.PauseTiming();
    PopupManager::AllClose_PopUp();
    stand.Frames(1);
    state.ResumeTiming();
  }
}
BENCHMARK(OpeningAPopup)->DenseRange(0, kPopups.size() - 1)->Unit(benchmark::kMillisecond);

}  // namespace
