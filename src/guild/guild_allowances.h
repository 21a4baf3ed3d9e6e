#pragma once
#include "modes/hub/allowance.h"

extern const Allowance kGuildRaidEntry, kGuildWarEntry, kGuildBattleEntry;
