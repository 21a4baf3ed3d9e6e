#pragma once
#include "engine/property.h"

// The armour's transcendence levels.
class ArmorTranscendence {
 public:
};
