#pragma once
#include "battle/scenery.h"

// Where the hero fights: another place every 200 stages, 42 in all.
SceneryLook PlaceOfStage(int stage);
