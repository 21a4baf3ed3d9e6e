#pragma once
#include "battle/scenery.h"

// Where the hero fights: another place every 200 stages, 42 in all.
constexpr int kStagesOfAPlace = 200;
SceneryLook PlaceOfStage(int stage);
