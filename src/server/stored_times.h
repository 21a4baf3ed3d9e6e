#pragma once
#include "engine/objects/time.h"

class Table;

// Clocks that are ahead are so mostly by whole days: the same time of day, as late as it may be.
engine::ServerTime PulledBack(engine::ServerTime time, engine::ServerTime latest);

// A clock that was ahead leaves reset times in its own future. This pulls back those of a table's record that lie more
// than their period ahead of when the player was `last_here`, so that just that period counts as paid. It also puts
// midnights right that summer time has moved.
void PullBackTimes(const Table& table, engine::ServerTime last_here);

// The player's own clock may change while he plays: he has travelled, or summer time begins. His waits go on and his
// time away is what it was, as the game's time and all that his tables keep stay the same moments.
void FollowOwnClock();
