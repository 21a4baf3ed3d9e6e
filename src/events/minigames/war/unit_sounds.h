#pragma once
#include "events/minigames/war/battle.h"

void PlayBlow(승부맞추기::Kind unit);
