#pragma once
#include "engine/property.h"

// The guild battle.
class GuildBattle {
 public:
};
