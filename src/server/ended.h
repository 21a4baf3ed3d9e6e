#pragma once
#include "prelude.h"

// What a date ends comes back if the clock does. Whatever begins anew with a day, week, month or season does so in here:
//   EndByDate([&] { counters = {}; });
// As long as the date hasn't proved true (`DataManager::HasProved`), all that `end` changes in the player's tables is
// kept as it was. Goods that are paid don't belong in here, or they would be taken back.
void EndByDate(const std::function<void()>& end);

// The clock has told its time: puts back what has ended later than that, or forgets what has ended for good.
void SettleEnded();
