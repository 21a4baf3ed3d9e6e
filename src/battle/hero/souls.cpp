#include "battle/hero/souls.h"

using namespace engine;

namespace {

struct Soul {
  int from;  // level of the soul's awakening
  Color color;
};
constexpr Soul kSouls[]{{150, Color::Hex(0x9ae4ff)}, {300, Color::Hex(0xc9a0ff)}, {500, Color::Hex(0xffd27a)}};

}  // namespace

Souls NewSouls(Object& person) {
  Souls souls{};
  for (size_t i = 0; i < souls.size(); ++i) {
    person.NewChild("soul", [&](Object& soul) {
      soul.position = {0.9f * static_cast<float>(i) - 0.9f, 1.2f};
      souls[i] = &soul.Add<Effect>(EffectLook{.picture = "effects/glow",
                                              .count = 5,
                                              .seconds = 1.6f,
                                              .life = 1.6f,
                                              .speed = 0.9f,
                                              .spread = 40,
                                              .size = 0.5f,
                                              .color = kSouls[i].color,
                                              .end_color = kSouls[i].color.WithAlpha(0),
                                              .area = 0.3f,
                                              .loop = true},
                                   false);
    });
  }
  return souls;
}

void ShowSouls(const Souls& souls, int soul_awakening) {
  for (size_t i = 0; i < souls.size(); ++i) {
    if (soul_awakening < kSouls[i].from) {
      souls[i]->Stop();
    } else if (!souls[i]->IsPlaying()) {
      souls[i]->Play();
    }
  }
}
