#pragma once
#include "prelude.h"

// A run leads back to where it was entered from: as soon as the main scene is there again, `open` opens that. A run
// that begins from another's result keeps the way of the first.
void LeadBack(std::function<void()> open);
// What he has asked for there besides is opened over that, also for whom the quests' finger leads on.
void LeadFurther(std::function<void()> open);
// For a popup that such a way is just opening, so that it can begin with the next thing to do.
bool IsLeadingBack();
