#include "engine/drawing/quads.h"

namespace engine {
namespace {

constexpr float kWorthHiding = 1000;  // pixels: what lies behind fewer is drawn sooner than it is found

Rect Between(float left, float top, float right, float bottom) { return {left, top, right - left, bottom - top}; }
float Right(const Rect& rect) { return rect.x + rect.width; }
float Bottom(const Rect& rect) { return rect.y + rect.height; }

Rect Rounded(const Rect& rect) {
  return Between(std::round(rect.x), std::round(rect.y), std::round(Right(rect)), std::round(Bottom(rect)));
}

}  // namespace

void Quads::Add(Quad quad, const Rect& clip) {
  const Rect pixels = Rounded(clip), bounds = quad.Bounds();
  quad.part = Holds(pixels, bounds) ? bounds : bounds.Intersect(pixels);
  if (!quad.part.IsEmpty() && !quad.area.IsEmpty() && std::isnormal(quad.matrix.Determinant())) quads_.push_back(quad);
}

void Quads::Cover(const Matrix& matrix, const Rect& area, const Rect& clip) {
  if (!IsStraight(matrix) || area.IsEmpty()) return;
  // A pixel belongs to what lies over its middle; where that is a near thing, it is left out.
  constexpr float kSure = 0.25f;
  const Rect bounds = Quad{matrix, area}.Bounds();
  const Rect pixels = Between(std::ceil(bounds.x - kSure), std::ceil(bounds.y - kSure),
                              std::floor(Right(bounds) + kSure), std::floor(Bottom(bounds) + kSure));
  const Rect hidden = pixels.Intersect(Rounded(clip));
  if (!hidden.IsEmpty() && hidden.width * hidden.height >= kWorthHiding) covers_.push_back({hidden, quads_.size()});
}

void Quads::Draw() {
  canvas_.Draw(quads_, covers_);
  quads_.clear();
  covers_.clear();
}

}  // namespace engine
