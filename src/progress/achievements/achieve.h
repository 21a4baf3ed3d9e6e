#pragma once
#include "progress/achievements.h"

// For a deed outside a `PaidAction`: counts it, and saves at once where that has changed the count. Tells whether.
bool Achieve(AchievementType type);
