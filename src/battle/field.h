#pragma once
#include "engine/base/geometry.h"

// Where a fight takes place in the world, which is 9.7 units wide. Feet stand on the ground.
constexpr engine::Vec2 kHeroPlace{-2.1f, -0.5f};
constexpr engine::Vec2 kMonsterPlace{2.2f, -0.5f};
constexpr float kHeroHeight = 3.1f;
