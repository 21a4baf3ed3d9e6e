/*
 * Draws bursts and streams of small pictures without storing any of them. Play and Stop only note
 * times, and Draw works out from the age which pieces are alive and where they are. Play and Stop
 * also reach the effects on child objects, while IsPlaying and Draw concern this one alone. A
 * negative start_ means not yet played, a negative stop_ not stopped.
 */
#include "engine/motion/effect.h"

#include "engine/base/random.h"
#include "engine/objects/world.h"

namespace engine {

double Effect::Now() const {
  World& world = World::Get();
  return object().IsWorld() ? world.GameTime() : static_cast<double>(world.FrameCount()) * kFrameTime;
}

double Effect::Age() const { return (Now() - start_) * speed; }

float Effect::Length() const {
  float length = 0;
  for (const EffectLook& look : looks_) length = std::max(length, look.seconds + look.life);
  return length;
}

void Effect::Play() {
  start_ = Now();
  stop_ = -1;
  // What is made for one play on a screen shouldn't look the same each time.
  seed_ += object().IsWorld() ? 1 : static_cast<uint32_t>(World::Get().FrameCount()) + 1;
  for (const auto& child : object().Children()) {
    if (Effect* below = child->Get<Effect>()) below->Play();
  }
}

void Effect::PlayAt(Vec2 world_position) {
  object().SetWorldPosition(world_position);
  Play();
}

void Effect::Stop() {
  // This is an age, not a moment. A second Stop keeps the first one, since a later age would let
  // in pieces already held back.
  if (start_ >= 0 && stop_ < 0) stop_ = Age();
  for (const auto& child : object().Children()) {
    if (Effect* below = child->Get<Effect>()) below->Stop();
  }
}

bool Effect::IsPlaying() const {
  if (start_ < 0) return false;
  const bool loops = std::ranges::any_of(looks_, &EffectLook::loop);
  return stop_ < 0 ? loops || Age() < Length() : Age() - stop_ < Length();
}

void Effect::Shown() {
  if (plays_when_shown_) Play();
}

void Effect::Draw(Painter& painter, const Matrix& matrix, float alpha) {
  if (!IsPlaying()) return;
  const double age = Age();
  // Up is up on a screen too, where y points down.
  const Matrix origin = object().IsWorld() ? matrix : matrix * Matrix::Move(Size() * 0.5f) * Matrix::Scale({1, -1});
  for (const EffectLook& look : looks_) {
    const double round = std::max(look.seconds, look.loop ? look.life : 0.f);
    for (int i = 0; i < look.count; ++i) {
      double begins = look.count > 1 ? round * i / look.count : 0;
      // Jumps to the latest round in which this piece has begun. With 12 pieces, no seconds and a
      // life of 0.6, piece 3 begins at 0.15; at age 1.5 two rounds are added, so it began at 1.35.
      if (look.loop && round > 0) begins += std::floor((age - begins) / round) * round;
      // Those of the round before may still fly.
      for (; begins > age - look.life; begins -= round) {
        const double lived = age - begins;
        // A negative beginning belongs to a round before the start, so a loop starts empty.
        if (lived >= 0 && begins >= 0 && (stop_ < 0 || begins <= stop_)) {
          // The same piece gets the same seed in every frame, so its draws repeat and it flies
          // smoothly. The order of the draws below matters for that; the one for spin comes last
          // because it may be skipped.
          Random random((uint64_t{seed_} << 32) ^ static_cast<uint64_t>(i * 7919 + std::llround(begins * 1000)));
          const float t = static_cast<float>(lived), share = t / look.life;
          const float angle = (look.angle + random.Range(-0.5f, 0.5f) * look.spread) * std::numbers::pi_v<float> / 180;
          const float way = look.speed * random.Range(0.5f, 1.f);
          const Vec2 from = Vec2{random.Range(-1.f, 1.f), random.Range(-1.f, 1.f)} * look.area;
          const Vec2 place =
              from + Vec2{std::cos(angle) * way * t, std::sin(angle) * way * t - look.gravity * t * t / 2};
          const float size = std::lerp(look.size, look.end_size, share);
          const float turn = look.spin == 0 ? 0 : random.Range(0.f, 360.f) + look.spin * t;
          PictureLook shown;
          shown.tint = Lerp(look.color, look.end_color, share) * color;
          shown.tint.a *= alpha;
          const float height = size / look.picture.Aspect();
          painter.Draw(look.picture,
                       origin * Matrix::Move(place) * Matrix::Turn(turn) * Matrix::Move({-size / 2, height / 2}) *
                           Matrix::Scale({1, -1}),
                       {size, height}, shown);
        }
        if (!look.loop || round <= 0) break;
      }
    }
  }
}

}  // namespace engine
