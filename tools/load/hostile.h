#pragma once

// Strangers try to stop a server on which 1,000 players play, one way after the other for so many seconds each, and at
// last in all ways together. Prints how long the players wait, and returns the errors that they got.
int Hostile(int seconds);
