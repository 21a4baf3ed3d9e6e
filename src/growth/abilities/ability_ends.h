#pragma once
#include "growth/abilities/ability_state.h"

// No value that the game draws for a type is above these, so a stored one that is must be damaged.
double HighestLine(Ablity_type type);    // of a preset, without its sign; 0 for `없음`
double HighestOption(Ablity_type type);  // of a limit break
double HighestOffer(Ablity_type type);   // of the black market
