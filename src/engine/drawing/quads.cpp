#include "engine/drawing/quads.h"

namespace engine {
namespace {

constexpr float kWorthHiding = 1000;  // pixels: fewer are drawn sooner than they are cut out

Rect Between(float left, float top, float right, float bottom) { return {left, top, right - left, bottom - top}; }
float Right(const Rect& rect) { return rect.x + rect.width; }
float Bottom(const Rect& rect) { return rect.y + rect.height; }
bool Holds(const Rect& outer, const Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && Right(outer) >= Right(inner) && Bottom(outer) >= Bottom(inner);
}

Rect Rounded(const Rect& rect) {
  return Between(std::round(rect.x), std::round(rect.y), std::round(Right(rect)), std::round(Bottom(rect)));
}

}  // namespace

void Quads::Add(Quad quad, const Rect& clip) {
  const Rect pixels = Rounded(clip), bounds = quad.Bounds();
  quad.part = Holds(pixels, bounds) ? bounds : bounds.Intersect(pixels);
  if (!quad.part.IsEmpty() && !quad.area.IsEmpty() && std::isnormal(quad.matrix.Determinant()))
    waiting_.push_back(quad);
}

void Quads::Cover(const Matrix& matrix, const Rect& area, const Rect& clip) {
  if (!IsStraight(matrix) || area.IsEmpty()) return;
  // A pixel belongs to what lies over its middle; where that is a near thing, it is left out.
  constexpr float kSure = 0.25f;
  const Rect bounds = Quad{matrix, area}.Bounds();
  const Rect pixels = Between(std::ceil(bounds.x - kSure), std::ceil(bounds.y - kSure),
                              std::floor(Right(bounds) + kSure), std::floor(Bottom(bounds) + kSure));
  const Rect hidden = pixels.Intersect(Rounded(clip));
  if (!hidden.IsEmpty() && hidden.width * hidden.height >= kWorthHiding) hiding_.push_back({hidden, waiting_.size()});
}

void Quads::Draw() {
  std::span<const Hiding> above = hiding_;
  for (size_t i = 0; i < waiting_.size(); ++i) {
    while (!above.empty() && above.front().below <= i) above = above.subspan(1);
    KeepUncovered(waiting_[i], waiting_[i].part, above);
  }
  canvas_.Draw(uncovered_);
  uncovered_.clear();
  waiting_.clear();
  hiding_.clear();
}

void Quads::KeepUncovered(const Quad& quad, const Rect& part, std::span<const Hiding> above) {
  // The last ones first, as a popup's sheet hides most.
  for (; !above.empty(); above = above.first(above.size() - 1)) {
    const Rect& cover = above.back().area;
    if (Holds(cover, part)) return;
    const float left = std::max(part.x, cover.x), right = std::min(Right(part), Right(cover));
    const float top = std::max(part.y, cover.y), bottom = std::min(Bottom(part), Bottom(cover));
    if (left >= right || (right - left) * (bottom - top) < kWorthHiding || !IsStraight(quad.matrix)) continue;
    for (const Rect& rest :
         {Between(part.x, part.y, Right(part), top), Between(part.x, top, left, bottom),
          Between(right, top, Right(part), bottom), Between(part.x, bottom, Right(part), Bottom(part))}) {
      if (!rest.IsEmpty()) KeepUncovered(quad, rest, above.first(above.size() - 1));
    }
    return;
  }
  uncovered_.emplace_back(quad).part = part;
}

}  // namespace engine
