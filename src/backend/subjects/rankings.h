#pragma once
#include "backend/subject.h"

namespace backend {

// Takes the player's scores out of all rankings, or puts those back whose season still runs.
void HideScores(Context& context, const std::string& player, bool hide);

}  // namespace backend
