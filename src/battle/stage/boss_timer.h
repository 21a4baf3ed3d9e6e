#pragma once
#include "battle/monsters/monster.h"

// The time that is left for a stage's boss. It goes with him; when it is up, he leaves unbeaten and his turn ends.
class Boss_Timer : public engine::Component {
 public:
  static Boss_Timer& Make(Monster& boss, int seconds);
  void Frame() override;

  engine::Part<engine::Slider> slider;  // in seconds
  engine::Part<engine::Text> text;
};
