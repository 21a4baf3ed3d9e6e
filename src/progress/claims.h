#pragma once
#include "engine/base/signal.h"

class RedDot;

// Raised after every claim of a mission, achievement, guide, pass or board.
inline engine::Signal<> RewardClaimed;

// For the `DotRule` of what is claimed: its dot goes out at once.
void FollowClaims(RedDot& dot);

// The end of a claim that has no toast of its own: the notice that the reward was received, and the signal.
void TellClaimed();
