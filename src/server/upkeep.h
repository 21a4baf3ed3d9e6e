#pragma once

// The order of things between two frames, until the world ends and all is saved once more.
void StartUpkeep();

// Saves everything and ends the game, after ten seconds at the latest. Where that is refused, it asks the player; who
// calls it again meanwhile insists.
void SaveAndQuit();
// The last save, within this call. False where it is lost; a server gets its saves later if not now.
bool SaveAtOnce();
