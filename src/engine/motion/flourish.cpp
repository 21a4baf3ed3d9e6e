/*
 * Plays ready-made effects over widgets. The calls that play once put their looks together and
 * hand them to PlayEffect, which lays them on a canvas of their own from Overlay, and a tween used
 * as a timer destroys that canvas. Fly takes the same kind of canvas for a picture that a second
 * tween moves. Shine and Pulse instead attach something to the widget itself and switch it on and
 * off.
 */
#include "engine/motion/flourish.h"

#include "engine/motion/effect_looks.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"

namespace engine {
namespace {

constexpr int kAbovePopups = 800;
constexpr const char* kStar = "effects/spark";

// A square around a point of the screen, on a canvas of its own that goes after `seconds`.
Object& Overlay(Vec2 place, float size, float seconds) {
  // The canvas hangs from Kept() and not from the widget, so closing the widget's screen doesn't
  // cut the effect short.
  Object& canvas = World::Get().Kept().NewChild("flourish");
  canvas.SetSpace(Space::Canvas);
  canvas.SetOrder(Layer::PoPUp, kAbovePopups);
  // The step does nothing: this tween is only a timer. Its time must cover all that is shown,
  // because everything on the canvas goes with it.
  Tween(canvas, seconds, [](float) {}).RealTime().AtEnd([&canvas] { canvas.Destroy(); }).Play();
  return canvas.NewChild({}, [&](Object& spot) {
    // Half the size is taken off so that the middle of the square lies on `place`: a size of 56
    // gives an offset of -28.
    spot.GetLayout().box = {.width = size, .height = size, .anchor = {0, 0}, .offset = {-size / 2, -size / 2}};
    spot.position = place;
  });
}

// How far a widget reaches from its middle, within what an effect can fill.
float Reach(Object& widget) {
  const Vec2 size = widget.IsWorld() ? Vec2{} : widget.GetRect().Size();
  // A widget of 300 by 100 reaches 50, and one of 600 by 400 is held at 130. An object of the
  // world has no size here and gets the least, 30.
  return std::clamp(std::min(size.x, size.y) / 2, 30.f, 130.f);
}

// Stars that light up one after another all over a widget, and a band of light at its edge.
class Shining : public Graphic {
 public:
  Color color;
  void Draw(Painter& painter, const Matrix& own, float alpha) override {
    // It covers the whole widget, also its padding, and lies over its content.
    const Matrix matrix = own * Matrix::Move({-object().GetRect().x, -object().GetRect().y});
    // The cover itself has no size, so the measure is its parent's. A Shining therefore has to sit
    // on a direct child of the widget it covers.
    const Vec2 size = object().Parent()->GetRect().Size();
    constexpr int kStars = 5;
    constexpr double kRound = 1.3;
    // Counted in rounds of 1.3 seconds, not in seconds.
    const double time = static_cast<double>(World::Get().FrameCount()) * kFrameTime / kRound;
    if (const Panel* panel = object().Parent()->Get<Panel>()) {
      // Swings between 0.2 and 1 once a round, so the edge never goes fully dark.
      const auto glow = static_cast<float>(0.6 + 0.4 * std::sin(time * 2 * std::numbers::pi));
      painter.Draw(PanelLook{.top = {0, 0, 0, 0},
                             .bottom = {0, 0, 0, 0},
                             .border = color,
                             .border_width = 4,
                             .radius = panel->look.radius},
                   matrix, size, Color{}.WithAlpha(alpha * glow));
    }
    for (int i = 0; i < kStars; ++i) {
      double round = 0;
      // Each star is a fifth of a round ahead of the one before it, so they light up in turn and
      // not together.
      const double share = std::modf(time + static_cast<double>(i) / kStars, &round);
      // Steps by irrational shares spread the places evenly without repeating.
      const double number = round * kStars - i + kStars;
      // The number stays the same through a star's round, which holds it in place, and each star
      // that starts anew takes the next one: star 4 gets 6 at time 0.2, star 3 gets 7 at 0.4.
      // Number 6 lies at about 0.53 of the width and 0.42 of the height.
      const Vec2 place{static_cast<float>(std::fmod(number * 0.7549, 1)),
                       static_cast<float>(std::fmod(number * 0.5698, 1))};
      // Zero at both ends of the round, so a star has shrunk to nothing when it jumps to its next
      // place.
      const auto grown = static_cast<float>(std::sin(share * std::numbers::pi));
      constexpr float kSize = 40;
      // The innermost move puts the middle of the star at the origin, so that it grows from its
      // middle and not from a corner.
      painter.Draw(
          kStar,
          matrix * Matrix::Move(place * size) * Matrix::Scale({grown, grown}) * Matrix::Move({-kSize / 2, -kSize / 2}),
          {kSize, kSize}, {.tint = color.WithAlpha(alpha)});
    }
  }
};

class Pulsing : public Component {
 public:
  void Frame() override {
    age_ += kFrameTime;
    // Begins at exactly 1, so nothing jumps, and swells to 1.06 and back in about a second. The
    // scale is set outright, not multiplied, so a widget that pulses can't keep another scale of
    // its own.
    object().scale = Vec2{1, 1} * static_cast<float>(1.03 - 0.03 * std::cos(age_ * 6));
  }

 private:
  double age_ = 0;
};

}  // namespace

void PlayEffect(Object& widget, std::vector<EffectLook> looks) {
  // An effect made only to measure the looks, from a copy, since they are moved into the real one
  // below. The canvas needs its time before that one exists.
  const float length = Effect(looks).Length();
  // With a size of 0 the rectangle is a single point, and the pieces start from there. The effect
  // plays by itself once it is shown.
  Overlay(ScreenPlace(widget, World::Get().camera), 0, length).Add<Effect>(std::move(looks));
}

void Burst(Object& widget, Color color) {
  const float reach = Reach(widget);
  // The sizes follow the widget: with a reach of 50 the glow grows from 150 to 300 and the ring
  // from 50 to 300, so both end equally wide.
  PlayEffect(widget, {Bloom("effects/glow", color, reach * 3, reach * 6, 0.5f),
                      Bloom("effects/ring", color, reach, reach * 6, 0.5f),
                      Fading(color, {.picture = "effects/star?FFFFFF",
                                     .count = 16,
                                     .life = 0.8f,
                                     .speed = 200 + reach * 3,
                                     .gravity = 300,
                                     .size = 44,
                                     .end_size = 14,
                                     .spin = 240})});
}

void Sparks(Object& widget, Color color) {
  // A spread of 170 around straight up gives angles from 5 to 175 degrees, so all sparks leave
  // upwards before gravity bends them down.
  PlayEffect(widget, {Bloom("effects/burst", color, 70, 150, 0.2f), Fading(color, {.picture = "effects/spark",
                                                                                   .count = 14,
                                                                                   .life = 0.5f,
                                                                                   .speed = 620,
                                                                                   .spread = 170,
                                                                                   .gravity = 1500,
                                                                                   .size = 30,
                                                                                   .end_size = 10,
                                                                                   .spin = 400})});
}

void Sparkle(Object& widget, Color color) {
  PlayEffect(widget, {Fading(color, {.picture = kStar,
                                     .count = 10,
                                     .seconds = 0.35f,
                                     .life = 0.55f,
                                     .speed = 70,
                                     .spread = 60,
                                     .size = 56,
                                     .end_size = 10,
                                     .spin = 120,
                                     .area = Reach(widget)})});
}

void Smoke(Object& widget) {
  // Negative gravity lifts the smoke, by about 29 units more at the end of its life.
  PlayEffect(widget, {Fading(Color::Hex(0xa8a6b8, 0.9f), {.picture = "effects/smoke?FFFFFF",
                                                          .count = 9,
                                                          .seconds = 0.2f,
                                                          .life = 0.8f,
                                                          .speed = 130,
                                                          .spread = 130,
                                                          .gravity = -90,
                                                          .size = 50,
                                                          .end_size = 110,
                                                          .spin = 50,
                                                          .area = Reach(widget) / 2})});
}

void Confetti(Object& widget) {
  std::vector<EffectLook> looks;
  for (const uint32_t rgb : {0xff5a7a, 0xffd75a, 0x7ed6fc, 0x80ff9b, 0xc79bff}) {
    // Those of one effect with the same number fly the same way, so each colour has a speed and a spread of its own.
    const auto nth = static_cast<float>(looks.size());
    // The first colour gets speed 820 and spread 110, the fifth 1020 and 62: the faster ones fly
    // in a narrower fan.
    looks.push_back({.picture = "effects/confetti",
                     .count = 14,
                     .seconds = 0.25f + nth * 0.03f,
                     .life = 1.7f,
                     .speed = 820 + nth * 50,
                     .spread = 110 - nth * 12,
                     .gravity = 1150,
                     .size = 22,
                     .end_size = 18,
                     .spin = 420,
                     .color = Color::Hex(rgb),
                     .end_color = Color::Hex(rgb, 0.3f)});
  }
  PlayEffect(widget, std::move(looks));
}

void Scatter(Object& widget, Picture picture, int count) {
  // The looks don't go through Fading, but the default end colour has no alpha, so the pieces
  // still fade out.
  PlayEffect(widget, {{.picture = picture,
                       .count = count,
                       .seconds = 0.15f,
                       .life = 0.9f,
                       .speed = 620,
                       .spread = 100,
                       .gravity = 1300,
                       .size = 44,
                       .end_size = 34}});
}

void Shine(Object& widget, bool on, Color color) {
  // A cover from an earlier call is used again, so repeated calls never stack several. Switching
  // off only hides it.
  for (const auto& child : widget.Children()) {
    Shining* shining = child->Get<Shining>();
    if (!shining) continue;
    shining->color = color;
    return child->Show(on);
  }
  if (!on) return;
  widget.NewChild<Shining>("shine", [&](Object& cover, Shining& shining) {
    cover.GetLayout().box = {.width = 0, .height = 0, .apart = true};
    shining.color = color;
  });
}

void Pulse(Object& widget, bool on) {
  Pulsing* pulsing = widget.Get<Pulsing>();
  if (on && !pulsing) widget.Add<Pulsing>();
  // Leaves a running pulse alone, so asking again doesn't set its swing back to the beginning.
  if (on || !pulsing) return;
  pulsing->Destroy();
  // The pulse may have stopped in the middle of a swing, up to 1.06.
  widget.scale = {1, 1};
}

void Fly(Flight flight) {
  constexpr float kLinger = 0.05f;  // so that it has arrived before it goes
  Object& piece = Overlay(flight.from, flight.size, flight.delay + flight.seconds + kLinger);
  piece.Add<Image>(flight.picture);
  // The step doesn't run during the delay, so the picture has to be hidden here until its flight
  // begins.
  piece.alpha = 0;
  const auto step = [&piece, from = flight.from, turn = flight.from + flight.swerve, to = flight.to](float share) {
    // A curve with one bend: it leaves towards `turn` and arrives from there, without touching it.
    // From (0, 0) to (200, 0) with a swerve of (0, -160) it passes (50, -80) at half the share.
    piece.position = Lerp(Lerp(from, turn, share), Lerp(turn, to, share), share);
    piece.alpha = share < 1 ? 1 : 0;
  };
  Tween(piece, flight.seconds, step, Ease::InOut)
      .Delay(flight.delay)
      .RealTime()
      .AtEnd(std::move(flight.arrived))
      .Play();
}

void Fly(Picture picture, Object& from, Object& to, std::function<void()> arrived) {
  // Both places are read once, now. A goal that moves during the flight isn't followed.
  const Camera& camera = World::Get().camera;
  // What is called belongs to the screen of the goal, which may be closed meanwhile.
  Fly({.picture = picture,
       .from = ScreenPlace(from, camera),
       .to = ScreenPlace(to, camera),
       .arrived = [goal = Ref<Object>(&to), arrived = std::move(arrived)] {
         // Both are checked: the goal may be gone, and `arrived` is empty by default.
         if (goal && arrived) arrived();
       }});
}

}  // namespace engine
