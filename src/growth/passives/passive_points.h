#pragma once
#include "engine/widgets/ui.h"

// A line with the unspent passive points and the button that takes the spent ones back.
void PassivePointsLine(engine::Ui& ui);
