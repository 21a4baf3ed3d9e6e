#include <benchmark/benchmark.h>

#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/objects/world.h"
#include "growth/manuals/awakening_sword.h"
#include "player/stats/calculate_manager.h"
#include "progress/mission.h"
#include "server/charts/chart.h"
#include "stand/stand.h"

using enum Awakening_Kind;

namespace {

// The main stage of a player far ahead: every slot filled, numbers of 150 digits.
struct MainStage {
  engine::Clock clock;
  GameManager game;
  engine::World world{clock};

  MainStage() {
    engine::SeedChance(1);
    LoadNewPlayer();
    game.Of<Stage>().current_Stage = 4000;
    game.Of<Stage>().Select_Stage = 4000;
    BeginPlay();
    game.Start();
    world.LoadScene("MainScene");
    world.Frame();
  }
  void FillSlots() {
    game.Of<CalculateManager>().VisitSlots([](std::string_view, auto& slot) { slot = 30; });
    game.Of<CalculateManager>().stat_Damage = engine::Power(10, 130);
  }
};

// The late player's main scene, with his pets, the quest panel and the interface.
void MainStageFrame(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  const auto& kills = stand.game.Of<Mission>().mission_[1].Current_progress;
  const int before = kills;
  for (auto _ : state) stand.world.Frame();
  state.counters["kills_a_minute"] = 3600.0 * (kills - before) / static_cast<double>(state.iterations());
}
BENCHMARK(MainStageFrame)->Unit(benchmark::kMicrosecond);

// The roll of one hit and its bonus attack, and what the monster makes of both; with 1, under three of the best arts.
void FullHit(benchmark::State& state) {
  MainStage stage;
  stage.FillSlots();
  CreateMonster& spawner = *stage.world.Find<CreateMonster>();
  stage.game.Of<CalculateManager>().monster_Die = stage.game.Of<CalculateManager>().relics_3_monster_Die = 0;
  while (!spawner.CurrentMonster) stage.world.Frame();
  PlayerAnimation& hero = *stage.world.Find<PlayerAnimation>();
  if (state.range(0)) {
    using enum Awakening_Level;
    for (const Awakening_Sword art : {Awakening_Sword{광기, Lv14}, {혈맹, Lv13}, {추격, Lv14}}) {
      stage.game.Of<Awakening_SwordInfo>().Set_비급강화(art, 10);
      hero.awakeningSword_Class->Sword_Option_Func(art);
    }
  }
  for (auto _ : state) {
    Hits hits;
    hero.SumDamage_Add(hits, 100);
    for (const Dmage_info& hit : hits) {
      benchmark::DoNotOptimize(spawner.CurrentMonster->PhysicalDamage(hit.Damage, 0, hit.dmage_Type));
      benchmark::DoNotOptimize(spawner.CurrentMonster->MagicDamage(hit.Damage, hit.dmage_Type));
    }
  }
}
BENCHMARK(FullHit)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
