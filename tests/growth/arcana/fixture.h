#pragma once
#include "battle/fixture.h"
#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "engine/objects/template.h"

// A run against a boss who only stands there. He takes nothing from the sword, so that what he loses is the work of
// cards.
struct StandingFight : BattleTest {
  struct Run : ContentsManager {
    Run() : ContentsManager({.Max_time = 600}) {}
    void Get_Reword() override {}
    void Success_Event() override {}
    void Fail_Event() override {}
  };
  struct Boss : ModeBoss {
    static constexpr HitRules kRules{.hero = {.takes = HitRules::Takes::EachHit}};
    static inline const BigInteger kHealth = engine::Power(10, 12);

    Boss() : ModeBoss(kRules, {.has_patterns = false}) {}
    void Created() override { Wear(LookOfMonster(0, true)); }
    void Started() override { Join({kHealth, 0}); }
    bool StopsHits(bool) override { return true; }
  };
  static void Build(engine::Object& scene) {
    scene.NewChild("manager").Add<Run>();
    scene.NewChild("spawner").Add<ModeSpawner<Boss>>();
    BackGround::Make(scene, {}, CD_BackGround);
  }
  const engine::Template scene{engine::Template::Kind::Scene, "StandingFight", Build};

  StandingFight() { Enter("MainScene"); }  // where every player comes from
  void Begin() {
    Enter("StandingFight");
    Hero().Health = Hero().MaxHealth = 1000;
    WaitUntil([&] { return run().monster_.Get() != nullptr; });
  }
  ContentsManager& run() { return *world.Find<ContentsManager>(); }
  Boss& boss() { return *world.Find<Boss>(); }
};
