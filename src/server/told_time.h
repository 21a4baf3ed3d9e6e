#pragma once
#include "backend/request.h"

// The time as the service tells it, once a minute.
void AskForTime();
// The same within this call, after a pause.
void CatchUpWithTime();
// Takes the answer to that: the clock moves, with it the calendar where the service's days begin at other moments, and
// the time that the player was away counts. False where the answer tells no time.
bool TakeTime(const backend::Answer& answer);
