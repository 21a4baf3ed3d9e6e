#pragma once
#include "engine/drawing/canvas.h"

namespace engine {

// The quads of a frame, kept until all are known, so that what later ones hide is never drawn.
class Quads {
 public:
  explicit Quads(Canvas& canvas) : canvas_(canvas) {}

  void Add(Quad quad, const Rect& clip);
  // Tells that this area will be painted over, so that nothing that has been added so far shines through there.
  void Cover(const Matrix& matrix, const Rect& area, const Rect& clip);
  void Draw();  // all that has been added, and forgets it

 private:
  Canvas& canvas_;
  std::vector<Quad> quads_;
  std::vector<engine::Cover> covers_;
};

}  // namespace engine
