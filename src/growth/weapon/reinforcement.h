#pragma once
#include "goods/attempts.h"

// What the next attempt costs; none at the last tier's top, or where the chart names an unknown currency.
std::optional<_Reword_Item> NextReinforcementPrice();
bool CanReinforce();
// He lacks its gold, and his monsters pay platinum by now: only the gold exchange takes him on.
bool ReinforcementNeedsExchange();

// It stops once where gold gives way to platinum, tells so, and notes that in `Gold_Change`.
AttemptPress Reinforce(int count, bool& Gold_Change);
// One sure level for a pass; never a promotion.
AttemptPress ReinforceWithPass();
