#pragma once
#include "battle/effects.h"
#include "engine/drawing/painter.h"

// What a strike shows where it lands: one or two of the drawings in assets/art/effects, moved in one of a few ways.

// How a stroke moves. It points to the right, away from who strikes, and is turned afterwards.
enum class Way {
  Sweep,   // through its arc
  Thrust,  // in from behind, along itself
  Pass,    // the same, and on
  Fly,     // from who strikes, and he is hit
  Fall,    // down upon him
  Rise,    // out of the ground
  Grow,    // from the middle outwards
  Gather,  // from around him to the middle
  Open,    // and close again
  Whirl,   // round and round
  Orbit,   // around him, backwards
  Roll,    // over him
};

struct Stroke {
  const char* picture = nullptr;  // with a colour of its own, "hoop?F0304A", or else in the hit's
  Way way{};
  float size = 1;
  engine::Vec2 at = {};     // from his middle
  float turn = 0;           // in degrees
  int count = 1;            // one after another
  float fan = 0;            // how much further each is turned
  engine::Vec2 apart = {};  // how far each is from the one before
  float swell = 0;          // how much larger each is
  float late = 0;           // in beats of 0.045 seconds
};
constexpr engine::Vec2 kFeet{0, -0.85f};

struct Hit {
  Stroke before, behind;  // whom it hits
};

// For who keeps its time himself. `age` is in seconds since the blow. What is drawn `before` an enemy soon fades, so
// that his face can be seen.
struct DrawnStroke {
  DrawnStroke(const Stroke& drawn, uint32_t color);
  void Draw(engine::Painter& painter, const engine::Matrix& middle, float age, float size, float alpha,
            bool before) const;

  Stroke stroke;
  engine::Picture picture;
  float face = 0, face_width = 0;  // from his middle: what falls lands beside it
};

// One hit, ready to be shown whenever it lands:
//
//   arrow_ = HitEffect(*object().Parent(), {{"spear", Way::Pass}, {}}, 0x50e090);
//   arrow_.Play(enemy->CenterPositon());
class HitEffect {
 public:
  HitEffect() = default;
  HitEffect(engine::Object& parent, const Hit& hit, uint32_t color, int before = kBeforeMonsters);
  explicit operator bool() const { return behind_ && before_; }
  // What falls spares the enemy's eyes. Its echo is seen behind him, larger and paler. He is `enemy` times as large as
  // usual.
  void Play(engine::Vec2 place, float size = 1, const engine::Rect& eyes = {}, bool to_the_left = false,
            bool echoes = false, float enemy = 1) const;
  void Destroy();

 private:
  struct Strokes;
  engine::Ref<Strokes> behind_, before_;
};
