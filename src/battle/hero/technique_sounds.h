#pragma once
#include "player/techniques.h"

// What a stroke sounds like. Each tier sounds like its base technique.
void PlayStroke(Swordsmanship technique);
