#include <benchmark/benchmark.h>

#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/objects/world.h"
#include "player/stats/calculate_manager.h"
#include "progress/mission.h"
#include "server/charts/chart.h"
#include "server/data_manager.h"

namespace {

// The main stage of a player far ahead: every slot filled, numbers of 150 digits.
struct MainStage {
  engine::Clock clock;
  GameManager game;
  DataManager data;
  engine::World world{clock};

  MainStage() {
    engine::Chance().Seed(1);
    LoadNewPlayer();
    game.stage->current_Stage = 4000;
    game.stage->Select_Stage = 4000;
    data.Is_Complete = true;
    game.Start();
    world.LoadScene("MainScene");
    world.Frame();
  }
  void FillSlots() {
    game.calculateManager->VisitSlots([](std::string_view, auto& slot) { slot = 30; });
    game.calculateManager->stat_Damage = engine::Power(10, 130);
  }
};

void MainStageFrame(benchmark::State& state) {
  MainStage stage;
  stage.FillSlots();
  stage.game.calculateManager->monster_Die = stage.game.calculateManager->relics_3_monster_Die = 0;
  const int before = stage.game.mission->mission_[1].Current_progress;
  for (auto _ : state) stage.world.Frame();
  state.counters["kills_a_minute"] = benchmark::Counter(
      3600.0 * (stage.game.mission->mission_[1].Current_progress - before) / static_cast<double>(state.iterations()));
}
BENCHMARK(MainStageFrame)->Unit(benchmark::kMicrosecond);

// The roll of one hit and its bonus attack, and what the monster makes of both.
void FullHit(benchmark::State& state) {
  MainStage stage;
  stage.FillSlots();
  CreateMonster& spawner = *stage.world.Find<CreateMonster>();
  stage.game.calculateManager->monster_Die = stage.game.calculateManager->relics_3_monster_Die = 0;
  while (!spawner.CurrentMonster) stage.world.Frame();
  PlayerAnimation& hero = *stage.world.Find<PlayerAnimation>();
  for (auto _ : state) {
    Hits hits;
    hero.SumDamage_Add(hits, 100);
    for (const Dmage_info& hit : hits) {
      benchmark::DoNotOptimize(spawner.CurrentMonster->PhysicalDamage(hit.Damage, 0, hit.dmage_Type, false));
      benchmark::DoNotOptimize(spawner.CurrentMonster->MagicDamage(hit.Damage, hit.dmage_Type));
    }
  }
}
BENCHMARK(FullHit)->Unit(benchmark::kMicrosecond);

}  // namespace
