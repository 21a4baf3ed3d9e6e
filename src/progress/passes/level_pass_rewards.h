#pragma once
#include "goods/reword.h"

// What a step of a level pass pays, on either lane. Both count from 0.
_Reword_Item LevelPassReward(size_t pass, size_t step);
