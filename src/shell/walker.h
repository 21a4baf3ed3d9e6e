#pragma once
#include "engine/widgets/widgets.h"

// Someone who comes by in the main scene: he walks a fixed way each frame and is gone at its end. `hot_time.cpp` shows
// how a feature sends one.
class Walker : public engine::Component {
 public:
  // Where the way through the scene begins and ends, out of sight.
  static constexpr engine::Vec2 kRightEdge{6, 0.7f}, kLeftEdge{-6, 0.7f};

  engine::Vec2 EndPos;
  float Speed = 0;  // world units a frame

  bool Walk();  // one frame's step; false when he has arrived and is gone
};

// A piece of his body: a picture of a size at a place.
engine::Image& NewImage(engine::Object& parent, engine::Picture picture, engine::Vec2 size, engine::Vec2 place);
// A bubble at a place above the speaker. Gives its text, whose object's parent is the bubble.
engine::Text& SpeechBubble(engine::Object& speaker, engine::Vec2 place);
