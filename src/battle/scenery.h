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
  bool passes = false;    // it is one of the landmarks, and when it has gone by another one comes
  bool in_front = false;  // of the fighters
};

// A sky and what lies before it, from back to front.
struct SceneryLook {
  engine::Color sky_top, sky_bottom, earth;  // earth lies below the last layer
  std::vector<SceneryLayer> layers;
  std::vector<engine::Picture> landmarks{};  // they stand on the horizon
  bool has_days = false;                     // the daylight wanders
};

// A drawing in assets/art/scenery with its colours ("hills?86AECB"). A place that leaves one out doesn't compile.
struct DrawingName : std::string_view {
  constexpr explicit(false) DrawingName(const char* name) : std::string_view(name) {}
};
// The usual scenery: from back to front, all standing on the horizon, and what is above them.
struct Place {
  engine::Color sky_top, sky_bottom;
  DrawingName far, middle, near, ground, above;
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
  struct Lit {
    engine::Color *color, own;
  };
  void Add(const SceneryLayer& layer);
  void PutPanel(engine::Object& object, engine::Vec2 size, const engine::Color& top, const engine::Color& bottom);
  void PutLandmark(float x);
  void ShowDaylight();

  std::vector<Moving> moving_;
  std::vector<Lit> lit_;
  std::vector<engine::Picture> landmarks_;
  size_t next_landmark_ = 0;
  engine::Part<engine::Image> landmark_;
};
