#pragma once
#include "engine/objects/object.h"

// Looks after the main scene while it lasts: what the player is asked at its start, and who else walks through it.
class MainManager : public engine::Component {
 public:
  // The way that those take who walk through the scene.
  static constexpr engine::Vec2 StartPos{6, 0.7f}, EndPos{-6, 0.7f};

  void Created() override;
  void Started() override;

 private:
  engine::Routine HotTime_Creation();
  engine::Routine Creation();
};
