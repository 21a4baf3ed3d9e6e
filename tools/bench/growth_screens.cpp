#include <benchmark/benchmark.h>

#include "engine/objects/template.h"
#include "engine/widgets/layout.h"
#include "growth/weapon/reinforcement.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "shell/popup.h"
#include "stand/stand.h"

namespace {

// A screen of the techniques, the jobs or the weapon, up to the end of its first frame. It has 16 ms.
void OpeningAScreen(benchmark::State& state) {
  constexpr const char* kScreens[]{"검술배우기", "검술장착", "속성숙련도",   "검술속성", "전직",        "전직스킬트리",
                                   "무기강화",   "무기특성", "무기특성강화", "무기각성", "무기강화팝업"};
  const engine::Template& screen = engine::Template::Of(kScreens[state.range()]);
  state.SetLabel(screen.Name());
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    engine::Object& canvas =
        stand.world.Scene().NewChild("canvas", [](engine::Object& made) { made.SetSpace(engine::Space::Canvas); });
    screen.GetKind() == engine::Template::Kind::Popup ? PopupManager::Open_PopUP_WithObj(screen.Name())
                                                      : screen.Make(canvas);
    stand.Frames(1);
    engine::LayOut(canvas);
    PopupManager::AllClose_PopUp();
    canvas.Destroy();
  }
}
BENCHMARK(OpeningAScreen)->DenseRange(0, 10)->Unit(benchmark::kMillisecond);

// Thirty attempts with their log and their save. They have 5 ms.
void ThirtyReinforcements(benchmark::State& state) {
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  bool paused = true;
  for (auto _ : state) {
    stand.game.Of<Weapon>().reinforce_Level = 0;
    stand.game.Of<PlayerInfo>().platinum = engine::Power(10, 30);
    stand.game.Of<PlayerInfo>().spinel = 1'000'000;
    benchmark::DoNotOptimize(Reinforce(30, paused).Run());
    stand.Frames(1);
  }
}
BENCHMARK(ThirtyReinforcements)->Unit(benchmark::kMillisecond);

}  // namespace
