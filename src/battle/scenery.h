#pragma once
#include "engine/drawing/graphics.h"

// One drawing of a scenery. Those with a speed stand side by side over the whole width and move with the hero's run,
// the nearer the faster; others hang where they are, like the sun.
struct SceneryLayer {
  engine::Picture picture;
  engine::Vec2 place;  // of its lower middle, in the world
  float speed = 0;     // units a second
  float size = 1;      // of a moving one, to its natural size; else its width
  engine::Color tint{};
};

// A sky and what lies before it, from back to front.
struct SceneryLook {
  engine::Color sky_top, sky_bottom, earth;  // earth lies below the last layer
  std::vector<SceneryLayer> layers;
};

// The usual scenery, of drawings in assets/art/scenery with their colours ("hills?86AECB"): from back to front, all
// standing on the horizon, and what is above them.
struct Place {
  engine::Color sky_top, sky_bottom;
  const char *far, *middle, *near, *ground, *above;
};
SceneryLook SceneryOf(const Place& place, const engine::Color& light = {}, const char* lamp = "scenery/sun?FFF3D0");

// What lies behind a fight.
class Scenery : public engine::Component {
 public:
  static Scenery& Make(engine::Object& parent, const SceneryLook& look);
  void Scroll(float seconds);

 private:
  struct Moving {
    engine::Image* image;
    float speed;  // drawings a second
  };
  std::vector<Moving> moving_;
};
