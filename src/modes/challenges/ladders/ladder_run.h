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

  // Where those stand who come to help.
  static constexpr std::array<engine::Vec2, 4> kHelperPlaces{
      {{4.95f, -1.1f}, {-5.1f, 1.3f}, {0.3f, 1.75f}, {4.9f, 1.3f}}};
  // A light falls onto a place. There `make` puts a helper, turned to the boss, and gives his animator, so that he can
  // rest when the run is over.
  engine::Routine DropIn(engine::Vec2 place, engine::Color light,
                         std::function<engine::Animator&(engine::Object&)> make);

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
  static constexpr float kAttack = 2;  // seconds from one to the next, where a boss has no rhythm of his own

  void JoinTheFloor();
  void HeavyAttack(const Strike& strike);  // which shakes the ground
  engine::Routine Series(bool IsMagic);    // of five hits that can't be blocked
  void MagicAtHero(const BigInteger& damage, bool Evasionrate_Ignore);
  virtual engine::Routine Attacks() = 0;                    // from then on
  void Every(float seconds, std::function<void()> action);  // until the run is over

  const int floor;
  const LadderFloor row;
  const MonsterLook look;
};

SceneryLook SceneryOf(const Ladder& ladder);

template <typename Spawner, typename Manager = LadderManager>
engine::Template LadderScene(const Ladder& ladder) {
  return engine::Template(engine::Template::Kind::Scene, ladder.scene, [&ladder](engine::Object& scene) {
    scene.NewChild("manager").Add<Manager>(ladder);
    scene.NewChild("spawner").Add<Spawner>();
    BackGround::Make(scene, SceneryOf(ladder), CD_BackGround);
  });
}
