#include "battle/strokes.h"

#include "battle/hit_flash.h"
#include "engine/objects/world.h"
#include "engine/widgets/widgets.h"

using namespace engine;

namespace {

constexpr float kLife = 0.3f, kBeat = 0.045f;   // seconds of a stroke, and until the next
constexpr float kFlight = 4.5f, kLands = 0.3f;  // units, and the share of its life that it takes

// Where a stroke is at its share of its life.
Matrix Moved(Way way, float share) {
  const float rush = 1 - (1 - share) * (1 - share) * (1 - share);
  const auto scaled = [](float size) { return Matrix::Scale({size, size}); };
  switch (way) {
    case Way::Sweep:
      return Matrix::Turn(std::lerp(70.f, -12.f, rush)) * scaled(std::lerp(0.7f, 1.1f, rush));
    case Way::Thrust:
      return Matrix::Move({std::lerp(-1.8f, 0.f, rush), 0}) * Matrix::Scale({std::lerp(0.5f, 1.f, rush), 1});
    case Way::Pass:
      return Matrix::Move({std::lerp(-1.4f, 1.4f, share), 0}) * scaled(std::lerp(0.7f, 1.2f, share));
    case Way::Fly:
      return Matrix::Move({-kFlight * std::max(0.f, 1 - share / kLands), 0});
    case Way::Fall:
      return Matrix::Move({0, 2.4f * std::max(0.f, 1 - share / kLands)});
    case Way::Rise:
      return Matrix::Scale({1, rush});
    case Way::Grow:
      return scaled(std::lerp(0.3f, 1.1f, rush));
    case Way::Gather:
      return scaled(std::lerp(1.5f, 0.4f, share));
    case Way::Open:
      return Matrix::Scale({1, std::sin(share * std::numbers::pi_v<float>)});
    case Way::Whirl:
      return Matrix::Turn(-500 * share) * scaled(std::lerp(0.6f, 1.1f, rush));
    case Way::Orbit:
      return Matrix::Turn(450 * share) * Matrix::Move({0, 0.6f});
    case Way::Roll:
      return Matrix::Move({std::lerp(-1.5f, 1.5f, share), 0}) * Matrix::Turn(-400 * share);
  }
  return {};
}

}  // namespace

DrawnStroke::DrawnStroke(const Stroke& drawn, uint32_t color)
    : stroke(drawn), picture(Dyed(std::string("effects/") + drawn.picture, color)) {}

void DrawnStroke::Draw(Painter& painter, const Matrix& middle, float age, float size, float alpha, bool before) const {
  const Rect box = picture.Box();
  for (int i = 0; i < stroke.count; ++i) {
    const auto number = static_cast<float>(i);
    const float share = (age - kBeat * (stroke.late + number)) / kLife;
    if (share < 0 || share >= 1) continue;
    const float place = number - static_cast<float>(stroke.count - 1) / 2;
    const float there = stroke.way == Way::Fly || stroke.way == Way::Fall ? share - kLands : share;
    const float clear = before ? std::clamp(5 - 15 * there, 0.f, 1.f) : 1;  // his face is soon seen again
    if (clear == 0) continue;
    const float unit = stroke.size * (1 + stroke.swell * number) * size / 100;  // as the fighters are drawn
    Vec2 at = stroke.at + stroke.apart * place;
    if (stroke.way == Way::Fall && face_width > 0) {
      constexpr float kSlim = 0.7f;  // the blade, without its guard
      const float aside = at.x - face, free = (face_width + kSlim * box.width * unit) / 2;
      at.x = face + std::copysign(std::max(std::abs(aside), free), aside);
    }
    painter.Draw(picture,
                 middle * Matrix::Move(at) * Matrix::Turn(stroke.turn + stroke.fan * place) * Moved(stroke.way, share) *
                     Matrix::Scale({unit, -unit}) * Matrix::Move({box.x, box.y}),
                 box.Size(), {.tint = Color().WithAlpha(alpha * clear * std::min(1.f, 2 * (1 - share)))});
  }
}

struct HitEffect::Strokes : Graphic {
  Strokes(std::initializer_list<Stroke> shown, uint32_t color, bool before_him) : before(before_him) {
    for (const Stroke& stroke : shown) {
      if (stroke.picture) strokes.emplace_back(stroke, color);
    }
  }

  void Draw(Painter& painter, const Matrix& matrix, float alpha) override {
    constexpr float kPale = 0.35f, kLarger = 1.15f;
    const auto age = static_cast<float>(World::Get().GameTime() - begun);
    for (const DrawnStroke& drawn : strokes) {
      if (echoes && !before && drawn.stroke.count == 1) {  // of several it would only blur them
        drawn.Draw(painter, matrix * Matrix::Scale({kLarger, kLarger}), age - kBeat, size, kPale * alpha, before);
      }
      drawn.Draw(painter, matrix, age, size, alpha, before);
    }
  }

  std::vector<DrawnStroke> strokes;
  bool before;
  double begun = -1;
  FlashPause pause;
  float size = 1;
  bool echoes = false;
};

HitEffect::HitEffect(Object& parent, const Hit& hit, uint32_t color, int before) {
  const auto add = [&](int order, std::initializer_list<Stroke> strokes) {
    Object& shown = parent.NewChild("hit");
    shown.SetOrder(Layer::Unit, order);
    return &shown.Add<Strokes>(strokes, color, order == before);
  };
  behind_ = add(kBehindAll, {hit.behind, hit.before});
  before_ = add(before, {hit.before});
}

void HitEffect::Play(Vec2 place, float size, const Rect& eyes, bool to_the_left, bool echoes, float enemy) const {
  if (!before_->pause.IsOver()) return;
  for (const auto& strokes : {behind_, before_}) {
    strokes->begun = World::Get().GameTime();
    strokes->size = size;
    strokes->echoes = echoes;
    strokes->object().SetWorldPosition(place);
    strokes->object().scale = {to_the_left ? -enemy : enemy, enemy};
    for (DrawnStroke& drawn : strokes->strokes) {
      drawn.face = (eyes.Center().x - place.x) / strokes->object().scale.x;
      drawn.face_width = eyes.width / enemy;
    }
  }
}

void HitEffect::Destroy() {
  for (const auto& strokes : {behind_, before_}) {
    if (strokes) strokes->object().Destroy();
  }
  *this = {};
}
