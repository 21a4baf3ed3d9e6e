#pragma once
#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "battle/scenery.h"

class ContentsManager;

// How a background paces a fight.
struct SpawnPacing {
  float Maxtime = 0.6f;          // seconds of running before a unit comes
  bool Is_Shortened = false;     // by the pets, and in fever time
  bool Is_Fever_Scroll = false;  // the scenery moves on in fever time, also while the hero fights
  bool Is_Approach = false;      // it asks for one unit only, whatever the hero does meanwhile
};

// The scenes' backgrounds. In the modes they are the hero's approach to the one boss.
constexpr SpawnPacing MainSceneBackGround{.Is_Shortened = true};
constexpr SpawnPacing Normal_War_BackGround{};
constexpr SpawnPacing Contents_Background_Shift{};
constexpr SpawnPacing CD_BackGround{.Is_Approach = true};
constexpr SpawnPacing GD_BackGround{.Maxtime = 1, .Is_Approach = true};

// A battle scene's background: it makes the hero, moves the scenery while he runs, and asks the spawner for the next
// unit when he has run long enough. Nothing comes once a mode's run has ended.
class BackGround : public engine::Component {
 public:
  explicit BackGround(const SpawnPacing& pacing) : pacing_(pacing) {}
  static BackGround& Make(engine::Object& scene, const SceneryLook& look, const SpawnPacing& pacing);

  void Created() override;
  void Started() override;
  void FixedStep() override;

 protected:
  float ResultTime() const;

  engine::Ref<PlayerAnimation> playerAnimation;
  engine::Ref<CreateMonster> createMonster;
  engine::Ref<ContentsManager> contentsManager;
  engine::Part<Scenery> scenery;
  float CurrentTime = 0;

 private:
  SpawnPacing pacing_;
  bool asked_ = false;
};

// A background that brings the hero to someone who waits in the scene, and lets them meet.
class Encounter_BackGround : public engine::Component {
 public:
  // `waiting` comes nearer by `speed` units a second; then `meet` is called once.
  static Encounter_BackGround& Make(engine::Object& scene, const SceneryLook& look, engine::Object& waiting,
                                    float speed, std::function<void()> meet);
  Encounter_BackGround(engine::Object& waiting, float speed, std::function<void()> meet)
      : waiting_(&waiting), speed_(speed), meet_(std::move(meet)) {}
  void Created() override;
  void Frame() override;

 private:
  engine::Part<Scenery> scenery;
  engine::Ref<engine::Object> waiting_;
  engine::Ref<PlayerAnimation> playerAnimation_;
  float speed_;
  std::function<void()> meet_;
};
