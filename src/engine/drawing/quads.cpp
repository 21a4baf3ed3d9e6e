#include "engine/drawing/quads.h"

namespace engine {
namespace {

constexpr float kWorthHiding = 1000;  // pixels: fewer are drawn sooner than they are cut out

Rect Between(float left, float top, float right, float bottom) { return {left, top, right - left, bottom - top}; }
float Right(const Rect& rect) { return rect.x + rect.width; }
float Bottom(const Rect& rect) { return rect.y + rect.height; }
bool IsEmpty(const Rect& rect) { return rect.width <= 0 || rect.height <= 0; }
bool Holds(const Rect& outer, const Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && Right(outer) >= Right(inner) && Bottom(outer) >= Bottom(inner);
}

// Its sides stay along those of the target, so any rectangle can be cut from it.
bool IsStraight(const Matrix& matrix) { return matrix.b == 0 && matrix.c == 0; }

std::array<Vec2, 4> Corners(const Rect& rect) {
  return {{{rect.x, rect.y}, {Right(rect), rect.y}, {Right(rect), Bottom(rect)}, {rect.x, Bottom(rect)}}};
}

Rect Bounds(const Matrix& matrix, const Rect& area) {
  auto corners = Corners(area);
  for (Vec2& corner : corners) corner = matrix * corner;
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return Between(left, top, right, bottom);
}

Rect Rounded(const Rect& rect) {
  return Between(std::round(rect.x), std::round(rect.y), std::round(Right(rect)), std::round(Bottom(rect)));
}

SDL_Color Mixed(SDL_Color from, SDL_Color to, float share) {
  share = std::clamp(share, 0.f, 1.f);
  const auto mix = [share](float a, float b) { return static_cast<uint8_t>(a + (b - a) * share + 0.5f); };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace

SDL_BlendMode PremultipliedBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

void Quads::Add(const Quad& quad, const Rect& clip) {
  const Rect pixels = Rounded(clip), seen = Bounds(quad.matrix, quad.area).Intersect(pixels);
  if (!IsEmpty(seen)) waiting_.push_back({quad, seen, pixels});
}

void Quads::Cover(const Matrix& matrix, const Rect& area, const Rect& clip) {
  if (!IsStraight(matrix) || IsEmpty(area)) return;
  // A pixel belongs to what lies over its middle; where that is a near thing, it is left out.
  constexpr float kSure = 0.25f;
  const Rect bounds = Bounds(matrix, area);
  const Rect pixels = Between(std::ceil(bounds.x - kSure), std::ceil(bounds.y - kSure),
                              std::floor(Right(bounds) + kSure), std::floor(Bottom(bounds) + kSure));
  const Rect hidden = pixels.Intersect(Rounded(clip));
  if (!IsEmpty(hidden) && hidden.width * hidden.height >= kWorthHiding) hiding_.push_back({hidden, waiting_.size()});
}

void Quads::Draw() {
  std::span<const Hiding> above = hiding_;
  for (size_t i = 0; i < waiting_.size(); ++i) {
    while (!above.empty() && above.front().below <= i) above = above.subspan(1);
    DrawUncovered(waiting_[i], waiting_[i].seen, above);
  }
  Submit();
  waiting_.clear();
  hiding_.clear();
}

void Quads::DrawUncovered(const Waiting& waiting, const Rect& part, std::span<const Hiding> above) {
  // The last ones first, as a popup's sheet hides most.
  for (; !above.empty(); above = above.first(above.size() - 1)) {
    const Rect& cover = above.back().area;
    if (Holds(cover, part)) return;
    const float left = std::max(part.x, cover.x), right = std::min(Right(part), Right(cover));
    const float top = std::max(part.y, cover.y), bottom = std::min(Bottom(part), Bottom(cover));
    if (left >= right || (right - left) * (bottom - top) < kWorthHiding || !IsStraight(waiting.quad.matrix)) continue;
    for (const Rect& rest :
         {Between(part.x, part.y, Right(part), top), Between(part.x, top, left, bottom),
          Between(right, top, Right(part), bottom), Between(part.x, bottom, Right(part), Bottom(part))}) {
      if (!IsEmpty(rest)) DrawUncovered(waiting, rest, above.first(above.size() - 1));
    }
    return;
  }
  Queue(waiting, part);
}

void Quads::Queue(const Waiting& waiting, const Rect& part) {
  const Quad& quad = waiting.quad;
  const bool straight = IsStraight(quad.matrix);
  State state{.texture = quad.texture, .blends = quad.texture || quad.top.a < 255 || quad.bottom.a < 255};
  if (!straight && !Holds(waiting.clip, Bounds(quad.matrix, quad.area))) state.clip = waiting.clip;
  if (state != state_) Submit();
  state_ = state;

  const int first = static_cast<int>(vertices_.size());
  for (const Vec2 corner : Corners(straight ? part : quad.area)) {
    const Vec2 place = straight ? corner : quad.matrix * corner, own = straight ? quad.matrix.Back(corner) : corner;
    const float across = (own.x - quad.area.x) / quad.area.width, down = (own.y - quad.area.y) / quad.area.height;
    vertices_.push_back({{place.x, place.y},
                         Mixed(quad.top, quad.bottom, down),
                         {quad.from.x + across * quad.from.width, quad.from.y + down * quad.from.height}});
  }
  indices_.insert(indices_.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Quads::Submit() {
  if (indices_.empty()) return;
  const Rect area = state_.clip.value_or(Rect());
  const SDL_Rect clip{static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
                      static_cast<int>(area.height)};
  SDL_RenderSetClipRect(renderer_, state_.clip ? &clip : nullptr);
  SDL_SetRenderDrawBlendMode(renderer_, state_.blends ? PremultipliedBlend() : SDL_BLENDMODE_NONE);
  SDL_RenderGeometry(renderer_, state_.texture, vertices_.data(), static_cast<int>(vertices_.size()), indices_.data(),
                     static_cast<int>(indices_.size()));
  vertices_.clear();
  indices_.clear();
  ++calls;
}

}  // namespace engine
