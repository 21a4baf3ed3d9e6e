#include "battle/monsters/creature_figure.h"

#include "battle/field.h"

using namespace engine;

namespace {

constexpr PictureLook kFarSide{.tint = {0.8f, 0.8f, 0.86f, 1}};

float Wave(double at) { return static_cast<float>(std::sin(at)); }

}  // namespace

Matrix CreatureFigure::Stand() const {
  const Manner& manner = creature->manner;
  const double beat = pose.time * manner.pace * (1 + pose.rage);
  const float breath = 0.02f * Wave(beat * 2.6) * (1 + pose.rage);
  Vec2 place, stretch{1 - breath, 1 + breath};
  float turn = 0;
  switch (manner.gait) {
    case Gait::Hop: {
      const float lift = std::max(Wave(beat * 5.5), 0.f), landed = std::max(-Wave(beat * 5.5), 0.f);
      place.y = -12 * lift;
      stretch = {1 - 0.06f * lift + 0.07f * landed, 1 + 0.08f * lift - 0.09f * landed};
      break;
    }
    case Gait::Hover:
      place = {4 * Wave(beat * 1.3), -7 * Wave(beat * 2.6)};
      turn = 2 * Wave(beat * 1.3);
      break;
    case Gait::Crawl:
      stretch = {1 + 0.05f * Wave(beat * 4), 1 - 0.04f * Wave(beat * 4)};
      break;
    case Gait::Walk:
      place.y = -3 * std::abs(Wave(beat * 3)) * (1 + 2 * pose.walking);
      turn = 1.2f * Wave(beat * 3);
      break;
    case Gait::Stand:
      turn = 1.5f * Wave(beat * 1.6);
      break;
  }
  if (manner.blow == Blow::Ram || manner.blow == Blow::Stamp || manner.blow == Blow::Swoop) {
    // It draws back or jumps, and comes down on its feet.
    const float swing = Wave(pose.blow * std::numbers::pi);
    if (manner.blow == Blow::Ram) {
      place.x -= 30 * swing * pose.room;
      turn -= 12 * swing * pose.room;
    } else {
      place.y -= 46 * swing;
    }
  }
  return Matrix::Move(place) * Matrix::Turn(turn) * Matrix::Scale(stretch);
}

float CreatureFigure::TurnOf(const Limb& limb) const {
  const Manner& manner = creature->manner;
  const double beat = pose.time * manner.pace * (1 + pose.rage) + limb.number * 0.9 + (limb.far ? 1.6 : 0);
  const float swing = Wave(pose.blow * std::numbers::pi);  // of the blow: out and back
  const float side = limb.far ? -1.f : 1.f;
  const bool floats = manner.gait == Gait::Hover;
  switch (limb.kind) {
    case Limb::Kind::Body:
      return 0;
    case Limb::Kind::Head:
      return 2.5f * Wave(beat * 2.6 - 0.8) + 10 * pose.threat + 12 * pose.flinch -
             (manner.blow == Blow::Bite || manner.blow == Blow::Ram ? 24 * swing : 8 * swing);
    case Limb::Kind::Leg:
      if (floats) return 9 * Wave(beat * 2.6);
      return (6 + 18 * pose.walking) * Wave(pose.time * manner.pace * 6 + (limb.number + limb.far) * std::numbers::pi);
    case Limb::Kind::Arm:
      // Raised first, then brought down in front.
      return 5 * Wave(beat * 2.6) + side * 38 * pose.threat +
             (manner.blow < Blow::Claws   ? 10 * swing
              : manner.blow == Blow::Wand ? 60 * swing
                                          : 70 * Wave(pose.blow * 2 * std::numbers::pi) * (limb.far ? 0.4f : 1));
    case Limb::Kind::Wing:
      return side * ((floats ? 20 : 5) * Wave(pose.time * manner.pace * (floats ? 9 : 2.6)) - 22 * pose.threat);
    case Limb::Kind::Tail:
      return 7 * Wave(beat * 3) - 14 * pose.threat - (manner.blow == Blow::Sting ? 42 * swing : 0);
  }
  return 0;
}

Matrix CreatureFigure::Apart(const Limb& limb, int part) const {
  if (creature->manner.end != End::Crumble || pose.end <= 0) return {};
  const float way = static_cast<float>(part * 37 % 11) / 5 - 1;  // each its own, from -1 to 1
  const Vec2 place{90 * way * pose.end, -120 * pose.end * (1 - 1.7f * pose.end) * (1 + std::abs(way))};
  return Matrix::Move(place) * Matrix::Move(limb.joint.place) * Matrix::Turn(160 * way * pose.end) *
         Matrix::Move(limb.joint.place * -1);
}

void CreatureFigure::Draw(Painter& painter, const Matrix& matrix, float alpha) {
  if (!creature || !object().IsWorld()) return Image::Draw(painter, matrix, alpha);
  const float unit = size.y / -creature->whole.Box().y;  // its height is that above the ground
  const Matrix body = matrix * Matrix::Scale({unit, -unit}) * Stand();
  int part = 0;
  for (const Limb& limb : creature->limbs) {
    PictureLook shown = look;
    if (limb.far) shown.tint = shown.tint * kFarSide.tint;
    shown.tint.a *= alpha;
    const Rect box = limb.picture.Box();
    const Matrix joint = body * Apart(limb, part++) * Matrix::Move(limb.joint.place) *
                         Matrix::Turn(limb.joint.turn + TurnOf(limb)) * Matrix::Scale(limb.joint.Stretch());
    painter.Draw(limb.picture, joint * Matrix::Move({box.x, box.y}), box.Size(), shown);
  }
}
