#pragma once
#include "engine/drawing/canvas.h"

namespace engine {

// The quads of a frame, kept until all are known, so that what later ones hide is never drawn. Without a graphics chip
// the time of a frame is that of its pixels, and one from a picture costs ten times as much as a plain one.
class Quads {
 public:
  explicit Quads(Canvas& canvas) : canvas_(canvas) {}

  void Add(Quad quad, const Rect& clip);
  // Tells that this area will be painted over, so that nothing that has been added so far shines through there.
  void Cover(const Matrix& matrix, const Rect& area, const Rect& clip);
  void Draw();  // all that has been added, and forgets it

 private:
  struct Hiding {
    Rect area;     // whole pixels of the target
    size_t below;  // so many quads lie under it
  };

  void KeepUncovered(const Quad& quad, const Rect& part, std::span<const Hiding> above);

  Canvas& canvas_;
  std::vector<Quad> waiting_, uncovered_;
  std::vector<Hiding> hiding_;
};

}  // namespace engine
