#pragma once
#include "engine/widgets/ui.h"

// The way out of every run and minigame: a red door, so far from the upper right corner of what is being filled.
engine::Button* ExitDoor(engine::Ui& ui, engine::Vec2 inset);
// Asks whether to give up, while the game goes on behind it, and says so if that loses an entry or a fee. Gives the
// question. Without `leave`, a yes leads to the main scene.
engine::Object& AskToLeave(bool paid_before, std::function<void()> leave = nullptr);
