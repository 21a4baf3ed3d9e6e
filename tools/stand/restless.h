#pragma once
#include "engine/base/random.h"
#include "stand/stand.h"

// Presses whatever chance leads him to, in the top popup where one is open: mostly briefly, sometimes long or with a
// swipe. He stays when that was the way out of the game.
void PressAnything(Stand& stand, engine::Random& chance);
