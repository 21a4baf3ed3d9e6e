#pragma once
#include "battle/monster.h"

enum class Player_Stage { Nomal, TimeOver, Death, Win };

// A timed run of a mode. It ends once, by the first of the boss's death, the hero's, or the end of its time; a mode
// says what follows from that.
class ContentsManager : public engine::Component {
 public:
  void Started() override;  // finds the hero; subclasses call it first

  // Setting an end stops the fight on both sides and calls the mode's hook. Later ends are ignored.
  engine::Property<Player_Stage> Player_Stage_{Player_Stage::Nomal, [this](Player_Stage& value) { Enter(value); }};
  engine::Ref<Monster> monster_;  // the run's target, which registers itself
  int Max_time = 60;              // seconds

  virtual void Less_Time(float Time) = 0;
  virtual void Get_Reword() = 0;

 protected:
  virtual void Success_Event() = 0;
  virtual void Fail_Event() = 0;

  engine::Ref<PlayerAnimation> playerAnimation;
  engine::Routine::Handle timerRoutine;

 private:
  void Enter(Player_Stage& value);
  Player_Stage reached_ = Player_Stage::Nomal;
};
