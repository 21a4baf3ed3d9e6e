#pragma once

// Whether the records hold the player's state, so that setting them has effects on play, and they may be saved. The
// load begins it.
bool IsInPlay();
void BeginPlay();
void EndPlay();
