#include "shell/title_scenery.h"

#include "engine/effect.h"
#include "engine/tween.h"
#include "engine/world.h"

using namespace engine;

namespace {

constexpr float kUnit = 1 / kPixelsPerUnit;
constexpr Vec2 kHeroPlace{-1.28f, -5.2f};
constexpr float kHeroScale = 1.25f;
constexpr float kStepsPerSecond = 0.9f;

// A point of the screen as one of the world, for a camera that stands as at the beginning.
constexpr Vec2 ToWorld(Vec2 screen) { return {(screen.x - 360) * kUnit, (740 - screen.y) * kUnit}; }

// What passes by, from far to near.
struct Strip {
  const char* drawing;
  float top, height;  // on the screen
  float speed;        // pixels a second
  float alpha = 1;
};
constexpr Strip kStrips[]{{"scenery/stars", 0, 420, 0, 0.8f},
                          {"scenery/clouds?FFD9C8", 430, 220, 9, 0.75f},
                          {"scenery/clouds?F5B8B0", 590, 180, 16, 0.5f},
                          {"scenery/mountains?6A5A9C,FFE3D6", 570, 310, 5},
                          {"scenery/hills?5F6FA8", 780, 170, 12},
                          {"scenery/pines?3F6B74,3A3350,D8E6F0", 850, 190, 26},
                          {"scenery/trees?4E9A5B,6B4630", 850, 200, 60},
                          {"scenery/ground?5FA45A", 1020, 460, 110}};

struct Passing : Component {
  TitleScenery* scenery = nullptr;
  Image* image = nullptr;
  float speed = 0;
  void Frame() override {
    float& x = image->look.scroll.x;
    x = std::fmod(x + speed * scenery->pace * World::Get().DeltaTime() / kScreen.x, 1.f);
  }
};

// A part of the hero. It hangs on its joint and swings with his steps.
struct Limb {
  const char* drawing;
  Vec2 joint;
  float turn = 0, swing = 0;
  bool in_hand = false;
};
constexpr Limb kLimbs[]{{"hero/hair_1_back?8B4A2B", {0, -124}, 0, 3},
                        {"hero/sleeve_1?C8413C,F2C14E", {-25, -114}, 14, 26},
                        {"hero/leg_2?3E4F8E,5A3A22", {-14, -56}, 0, -24},
                        {"hero/leg_2?3E4F8E,5A3A22", {14, -56}, 0, 24},
                        {"hero/top_1?C8413C,F2C14E", {0, -56}},
                        {"hero/head", {0, -120}, 0, 1.5f},
                        {"hero/eyes_1?4A2A1A", {2, -162}},
                        {"hero/hair_1?8B4A2B", {0, -120}, 0, 1.5f},
                        {"hero/sword_1?DCE8F6,F2C14E", {0, 42}, 82, 0, true},
                        {"hero/sleeve_1?C8413C,F2C14E", {25, -114}, -38, -6}};

struct Wanderer : Graphic {
  TitleScenery* scenery = nullptr;
  float steps = 0;

  void Frame() override { steps += kStepsPerSecond * scenery->pace * World::Get().DeltaTime(); }

  void Draw(Painter& painter, const Matrix& matrix, float alpha) override {
    const float swing = std::sin(steps * 2 * std::numbers::pi_v<float>);
    // The drawings' own coordinates point down.
    const Matrix ground = matrix * Matrix::Scale({kUnit, -kUnit});
    const Matrix body = ground * Matrix::Move({0, -5 * (1 - std::abs(swing))});
    const auto hang = [&](const Limb& limb) {
      return Matrix::Move(limb.joint) * Matrix::Turn(limb.turn + limb.swing * swing);
    };
    const auto draw = [&](const Picture& picture, const Matrix& joint) {
      const Rect box = picture.Box();
      painter.Draw(picture, joint * Matrix::Move({box.x, box.y}), {box.width, box.height}, {.tint = {1, 1, 1, alpha}});
    };
    draw("battle/shadow", ground * Matrix::Move({-55, -10}) * Matrix::Scale({0.7f, 0.7f}));
    for (const Limb& limb : kLimbs)
      draw(limb.drawing, body * (limb.in_hand ? hang(*std::rbegin(kLimbs)) : Matrix()) * hang(limb));
  }
};

}  // namespace

void TitleScenery::Created() {
  const auto panel = [this](Color top, Color bottom, float from, float to) {
    object().NewChild("sky", [&](Object& sky) {
      Panel& shown = sky.Add<Panel>(PanelLook{.top = top, .bottom = bottom});
      shown.size = Vec2{kScreen.x, to - from} * kUnit;
      shown.touchable = false;
      sky.position = ToWorld({kScreen.x / 2, (from + to) / 2});
    });
  };
  panel(Color::Hex(0x1f2352), Color::Hex(0xf59a86), 0, 900);
  object().NewChild("sun", [](Object& sun) {
    sun.Add<Image>("scenery/sun?FFE6B0", Vec2{420, 420} * kUnit);
    sun.position = ToWorld({520, 640});
  });
  for (const Strip& strip : kStrips) {
    // The mist below the mountains.
    if (&strip == &kStrips[4]) panel(Color::Hex(0x5b5590), Color::Hex(0x4f7a78), 875, 1040);
    object().NewChild(strip.drawing, [&](Object& child) {
      Passing& passing = child.Add<Passing>();
      passing.scenery = this;
      passing.speed = strip.speed;
      passing.image = &child.Add<Image>(strip.drawing, Vec2{kScreen.x, strip.height} * kUnit);
      passing.image->look.tint.a = strip.alpha;
      child.position = ToWorld({360, strip.top + strip.height / 2});
    });
  }
  object().NewChild("hero", [this](Object& hero) {
    hero.Add<Wanderer>().scenery = this;
    hero.position = kHeroPlace;
    hero.scale = {kHeroScale, kHeroScale};
  });
  object().NewChild("fireflies", [](Object& lights) {
    lights.Add<Effect>(EffectLook{.picture = "effects/glow",
                                  .count = 22,
                                  .seconds = 4,
                                  .life = 4,
                                  .speed = 0.5f,
                                  .angle = 90,
                                  .spread = 120,
                                  .size = 0.22f,
                                  .end_size = 0.05f,
                                  .color = Color::Hex(0xfff0a0, 0.9f),
                                  .end_color = Color::Hex(0xffd070, 0),
                                  .area = 4.5f,
                                  .loop = true});
    lights.position = {0, -4.5f};
  });
}

void TitleScenery::Destroyed() { World::Get().camera.position = {}; }

void TitleScenery::ZoomStart() {
  Camera& camera = World::Get().camera;
  Tween(
      object(), 3,
      [&camera, size = camera.size, place = camera.position](float share) {
        camera.size = std::lerp(size, 4.5f, share);
        camera.position = Lerp(place, {-1.28f, -4.3f}, share);
      },
      Ease::InOut)
      .Play();
}
