#pragma once

// The load only stores the player's technique and job. They count from this on, which the main scene does first.
void ApplyPlayer();
