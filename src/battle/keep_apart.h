#pragma once
#include "engine/base/geometry.h"

// Moves apart those of a crowd who are nearer to each other than each needs to be seen: `room` to its sides and
// upwards. A little at a time, so that it is called every frame.
void KeepApart(std::span<engine::Vec2* const> crowd, engine::Vec2 room);
