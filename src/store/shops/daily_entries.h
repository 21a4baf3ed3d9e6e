#pragma once
#include "engine/widgets/ui.h"

// The general store's daily entries, for the shop window: four free boxes, and the exchanges whose popups exist.
void DailyEntries(engine::Ui& ui, const engine::Box& box = {.gap = 10});
