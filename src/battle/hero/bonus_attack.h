#pragma once
#include "engine/base/geometry.h"

class Monster;

// A light that follows a bonus attack: it flies at the monster and strikes it once more, for half a plain hit.
void LaunchBonusAttack(engine::Vec2 from, Monster& at);
