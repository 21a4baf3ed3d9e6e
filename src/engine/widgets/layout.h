#pragma once
#include "engine/drawing/painter.h"
#include "engine/objects/object.h"

namespace engine {

constexpr float kAuto = -1;           // as large as its content
constexpr float kPixelsPerUnit = 74;  // of a world that stands on a screen, and of a label in a world
constexpr Vec2 kScreen{720, 1480};    // the size of every canvas

enum class Flow : uint8_t { Free, Row, Column, Grid };
enum class Across : uint8_t { Auto, Start, Center, End, Stretch };

struct Insets {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr Insets() = default;
  constexpr explicit(false) Insets(float all) : Insets(all, all) {}
  constexpr Insets(float sides, float ends) : left(sides), top(ends), right(sides), bottom(ends) {}
  constexpr Insets(float l, float t, float r, float b) : left(l), top(t), right(r), bottom(b) {}
};

// How an object places its children, and how it wants to stand among its siblings.
struct Box {
  // Its own size; in a row or column, `grow` is its share of the room that is left over.
  float width = kAuto, height = kAuto, grow = 0;
  // Its children: one after another, in a grid of equal cells, or each by its own anchor.
  Flow flow = Flow::Free;
  float gap = 0;
  Insets padding;
  int columns = 1;
  Across across = Across::Auto;  // Auto: the middle of a row, the full width of a column
  Align along = Align::Start;
  // In a free parent: the point of both that lie on each other (0 to 1), and a shift from there. `fill` takes all of
  // it.
  Vec2 anchor{0.5f, 0.5f};
  Vec2 offset;
  bool fill = false;
  float share = -1;    // of its width, but never less than its own height
  bool apart = false;  // stands free within a row, column or grid too
  bool clip = false;   // what lies outside isn't shown, nor touched
};

struct Layout {
  Box box;
  Rect rect;            // in the parent
  bool changed = true;  // itself or something below
  // What was measured for which width, the latest first.
  struct Measured {
    float room = -2;
    Vec2 size;
  };
  std::array<Measured, 2> measured;
};

// Places everything below `top`, which is a canvas or a label in a world, where something has changed.
void LayOut(Object& top);

}  // namespace engine
