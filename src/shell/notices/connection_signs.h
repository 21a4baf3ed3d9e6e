#pragma once
#include "engine/objects/object.h"

// What tells a player that his server is silent: a line in the scene for as long as that lasts, and a card over
// everything while the game stands still for an answer.
struct ConnectionSigns : engine::Component {
  static ConnectionSigns& Get();  // makes them, hidden

  engine::Part<engine::Object> silent, waiting;

  void Frame() override { waiting->Hide(); }  // the game goes on
};
