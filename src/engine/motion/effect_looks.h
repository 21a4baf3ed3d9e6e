#pragma once
#include "engine/motion/effect.h"

// What the effects of screens and of fights are made of.
namespace engine {

inline EffectLook Fading(Color color, EffectLook look) {
  look.color = color;
  look.end_color = color.WithAlpha(0);
  return look;
}

// One picture that grows where it is.
inline EffectLook Bloom(Picture picture, Color color, float size, float end_size, float life) {
  return Fading(color, {.picture = picture, .count = 1, .life = life, .speed = 0, .size = size, .end_size = end_size});
}

}  // namespace engine
