#pragma once
#include "goods/reword.h"
#include "shell/walker.h"

// Someone who comes by in the main scene while the season runs, and leaves a gift with whoever taps him.
class EventGuest : public Walker {
 public:
  bool GetReward();  // once; tells whether it paid

  std::optional<_Reword_Item> Reword_Item;  // until it is paid
  std::function<void(float seconds)> pose;  // by the time since he came
  engine::Part<engine::Button> touch;

  void LateFrame() override;

 private:
  float age_ = 0;
};
