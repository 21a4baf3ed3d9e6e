#pragma once
#include "engine/objects/time.h"

namespace backend {
struct Answer;
}

// Clocks are sometimes wrong. So what a date ends is hidden at once, but given up only when the date has proved true,
// which the service judges (`backend/subjects/clock.h`). Whether this one has:
bool HasProved(engine::ServerTime date);

// Whatever begins anew with a day, week, month or season does so in here, and comes back if the clock does:
//   EndByDate([&] { counters = {}; });
// Until the date has proved true, all that `end` changes in the player's tables is kept as it was. Goods that are paid
// don't belong in here, or they would be taken back.
void EndByDate(const std::function<void()>& end);

// The clock has told its time: puts back what has ended later than that, or forgets what has ended for good.
void SettleEnded();

// The player's time, by the answer to `backend::ServerTime()`; none without one. Where a server's date is in doubt and
// this device's clock doesn't tell it too, it goes on from the last one that held.
std::optional<engine::ServerTime> TimeOf(const backend::Answer& answer);
