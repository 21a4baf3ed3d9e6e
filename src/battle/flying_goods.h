#pragma once
#include "engine/base/geometry.h"
#include "goods/reword.h"

// Goods that burst out of a place of the world and fly up to the header. It is only seen.
void FlyGoods(engine::Vec2 from, Reword goods);
void FlyExp(engine::Vec2 from);
