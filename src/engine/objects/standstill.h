#pragma once
#include "engine/objects/object.h"

namespace engine {

// On a question about the game that is being played. While it is shown, that stands still: game time, and the real
// waits of the scene. Who has gone away isn't asked any more, and the game goes on.
class Standstill : public Component {
 public:
  void Shown() override { ++shown_; }
  void Hidden() override { --shown_; }
  static bool Holds();

 private:
  static int shown_;
};

}  // namespace engine
