#pragma once
#include "battle/run/backgrounds.h"
#include "battle/run/mode_boss.h"
#include "engine/objects/template.h"
#include "modes/challenges/ladders/ladder.h"

// The run on a floor of any ladder.
class LadderManager : public ContentsManager {
 public:
  explicit LadderManager(const Ladder& ladder) : ContentsManager(ladder.rules), ladder_(ladder) {}
  void Created() override;
  bool HasFloor() const override { return !ladder_.IsAtTop(); }

 protected:
  void Success_Event() override;

 private:
  const Ladder& ladder_;
};

// The boss of the floor that is fought. A subclass is his way to fight.
class LadderBoss : public ModeBoss {
 public:
  LadderBoss(const Ladder& ladder, const HitRules& hits, const StrikeRules& strikes);
  void Created() override { Wear(look); }
  void Started() override { JoinTheFloor(); }

 protected:
  void JoinTheFloor();
  virtual engine::Routine Attacks() = 0;                    // from then on
  void Every(float seconds, std::function<void()> action);  // until the run is over

  const int floor;
  const LadderFloor row;
  const MonsterLook look;
};

// Hits as most bosses take them.
constexpr HitRules::Side kEachHit{.takes = HitRules::Takes::EachHit, .dodges = true, .raises = BossRaises};

SceneryLook SceneryOf(const Ladder& ladder);

template <typename Spawner, typename Manager = LadderManager>
engine::Template LadderScene(const Ladder& ladder) {
  return engine::Template(engine::Template::Kind::Scene, ladder.scene, [&ladder](engine::Object& scene) {
    scene.NewChild("manager").Add<Manager>(ladder);
    scene.NewChild("spawner").Add<Spawner>();
    BackGround::Make(scene, SceneryOf(ladder), CD_BackGround);
  });
}
