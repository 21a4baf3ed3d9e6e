/*
 * Measures a frame in which five mercenaries fight, and the making of their equipment in bulk. The
 * fight has a scene of its own, which joins a manager that sets up the fighters, a spawner for the
 * target and a background. The stand enters it by its name, from the main scene.
 */
#include <benchmark/benchmark.h>

#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "battle/stage/stage_places.h"
#include "engine/objects/template.h"
#include "growth/mercenaries/equipment_actions.h"
#include "growth/mercenaries/fighter.h"
#include "growth/mercenaries/mercenary_state.h"
#include "stand/stand.h"

namespace {

using namespace engine;

constexpr HitRules kRules{.hero = {.takes = HitRules::Takes::EachHit},
                          .mercenary = {.takes = HitRules::Takes::EachHit}};

// Without patterns and with a health of 400 zeros, so the load stays alike from the first frame to
// the last.
struct Target : ModeBoss {
  Target() : ModeBoss(kRules, {.has_patterns = false}) {}
  void Created() override { Wear(LookOfMonster(0, true)); }
  void Started() override { Join({Power(10, 400), 0}); }
};

struct Practice : ContentsManager {
  // Far more than the minute that is measured, so the time doesn't run out.
  Practice() : ContentsManager({.Max_time = 1'000'000}) {}
  void Success_Event() override {}
  void Started() override {
    ContentsManager::Started();
    using enum SoldierType;
    for (float row = 0; const SoldierType soldier : {톰, 아샤, 티아, 란제, 라비}) {
      // Level and steps are set before the soldier is made, so he enters with them.
      Game().Of<MercenaryState>().Soldier_Lv[IndexOf(soldier)] = kTopSoldierLevel;
      Game().Of<MercenaryState>().초월_용병정보[IndexOf(soldier)] = {.Current_Step = 30, .SP_Level = {5, 5, 5}};
      // The five stand 1.3 apart, at -4, -2.7, -1.4, -0.1 and 1.2.
      MakeSoldier(soldier, object(), {-4 + 1.3f * row, 1.2f});
      ++row;
    }
  }
};

// Five at their top values against a target that never falls; also for `./dev look mercenaries_fight --frames 8`.
const Template kScene(Template::Kind::Scene, "mercenaries_fight", [](Object& scene) {
  scene.NewChild("manager").Add<Practice>();
  scene.NewChild("spawner").Add<ModeSpawner<Target>>();
  BackGround::Make(scene, PlaceOfStage(1), CD_BackGround);
});

void FiveMercenariesFrame(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  stand.GoTo("mercenaries_fight");
  stand.Wait(3);
  for (auto _ : state) stand.Frames(1);
}
BENCHMARK(FiveMercenariesFrame)->Unit(benchmark::kMicrosecond)->Iterations(3600);  // a run of a minute

void MakePieces(benchmark::State& state) {
  constexpr int kPieces = 100'000;
  Stand stand;
  stand.SignIn(PlayerKind::Late);
  for (auto _ : state) {
    // Refilled at the index that the order below names as its spinel, with just enough for all
    // pieces of one pass.
    stand.game.Of<SoldierEquipment>().가공된스피넬[2] = kPieces * kSpinelsAPiece;
    benchmark::DoNotOptimize(제작({.spinel = 2, .count = kPieces, .soldier = SoldierType::톰}));
  }
}
BENCHMARK(MakePieces)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
