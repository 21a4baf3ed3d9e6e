#pragma once
#include "engine/motion/effect.h"

// The souls that circle a swordsman who stands on `person`: up to three, by his soul's awakening.
using Souls = std::array<engine::Effect*, 3>;
Souls NewSouls(engine::Object& person);
void ShowSouls(const Souls& souls, int soul_awakening);
