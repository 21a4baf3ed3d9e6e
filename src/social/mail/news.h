#pragma once

// Whether the notice board holds a notice that the player hasn't seen there. It is known a moment after the start.
bool IsNewsKnown();
bool NewsWaits();
