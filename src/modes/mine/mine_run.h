#pragma once
#include "modes/challenges/ladders/ladder.h"

extern const Ladder kMineRun;  // the mine's entrance
