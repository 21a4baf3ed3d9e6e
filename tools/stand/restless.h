#pragma once
#include "engine/base/random.h"
#include "stand/stand.h"

// One deed of a hand that chance leads: mostly a tap on a button of the top popup, else on any that can be seen or
// beside them all. It may hold, drag or forget to let go, and presses a key at any moment, also in the middle of that.
// It often goes on before it can have seen anything. The player stays when that was the way out of the game.
void DoAnything(Stand& stand, engine::Random& chance);

// How many lives a test gives him: as many as `./dev kill` was asked for, or the usual few.
int LivesOr(int usual);
