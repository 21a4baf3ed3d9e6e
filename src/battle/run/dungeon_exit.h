#pragma once
#include "engine/widgets/ui.h"

// The way out of every run and minigame: a red door, so far from the upper right corner of what is being filled.
engine::Button* ExitDoor(engine::Ui& ui, engine::Vec2 inset);
// Asks whether to give up, while the game stands still behind it, and says what that loses: the run's rewards and
// score, its entry or fee too, or only these. Without `leave`, a yes leads to the main scene.
enum class Loss { Run, RunAndEntry, Entry };
void AskToLeave(Loss loss, std::function<void()> leave = nullptr);
