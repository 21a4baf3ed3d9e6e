#pragma once
#include "engine/base/signal.h"
#include "engine/objects/time.h"
#include "goods/reword.h"

class RedDot;

// The whole days that have passed on the server's clock; none for a time still to come.
int DaysSince(engine::ServerTime start);

// Raised after every claim of a mission, achievement, guide, pass or board.
inline engine::Signal<> RewardClaimed;

// For the `DotRule` of what is claimed: its dot goes out at once.
void FollowClaims(RedDot& dot);

// The end of a claim that has no toast of its own: the notice of what was received, and the signal.
void TellClaimed(std::span<const _Reword_Item> goods);
