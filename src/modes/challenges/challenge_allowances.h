#pragma once
#include "modes/hub/allowance.h"

extern const Allowance kWisdomCaveEntries, kArenaTickets;
