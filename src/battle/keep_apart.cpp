#include "battle/keep_apart.h"

using namespace engine;

void KeepApart(std::span<Vec2* const> crowd, Vec2 room) {
  for (size_t i = 0; i < crowd.size(); ++i) {
    for (size_t j = i + 1; j < crowd.size(); ++j) {
      const Vec2 way = *crowd[j] - *crowd[i];
      const float apart = std::max(std::hypot(way.x / room.x, way.y / room.y), 0.01f);
      if (apart >= 1) continue;
      const Vec2 push = (way + Vec2{0, 0.001f}) * ((1 - apart) / apart / 2);
      *crowd[i] += push * -1;
      *crowd[j] += push;
    }
  }
}
