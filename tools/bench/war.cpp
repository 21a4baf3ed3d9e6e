#include <benchmark/benchmark.h>

#include "engine/objects/app.h"
#include "events/minigames/war/battle_view.h"
#include "stand/stand.h"

namespace {

using 승부맞추기::Battle;

// 30 against 30; with the argument 1 it is drawn too.
void WarFrame(benchmark::State& state) {
  constexpr int kLargest = 30;
  Stand stand;
  std::optional<engine::App> app;
  if (state.range(0) == 1) app.emplace(stand.world, engine::App::Options{.title = "war"});
  BattleView& view = BattleView::Make(stand.world.Scene());
  std::unique_ptr<Battle> battle;
  for (auto _ : state) {
    if (!battle || battle->Living(승부맞추기::Team::블루) < kLargest / 2 || battle->beaten) {
      auto next = std::make_unique<Battle>(Battle::Army::Random(kLargest), Battle::Army::Random(kLargest));
      view.Show(*next);
      battle = std::move(next);
      battle->GameStart();
    }
    battle->Step(engine::kFrameTime);
    stand.world.Frame();
    if (app) app->Draw();
  }
}
BENCHMARK(WarFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
