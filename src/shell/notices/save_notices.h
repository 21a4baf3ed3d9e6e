#pragma once
#include "backend/recovery.h"
#include "engine/objects/object.h"

// What was taken from which date, and where the damaged file lies, in the player's language.
std::string RecoveryText(const backend::Recovery& recovery);
// Tells him what his own service has mended since it last did, if anything, and waits until he has read it.
engine::Routine TellRecovery();
// The game's folder can't be used, for this reason.
void TellFolderTrouble(const std::string& reason);
void TellNewerSave();  // a newer version of the game made it
