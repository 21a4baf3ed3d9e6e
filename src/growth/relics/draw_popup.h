#pragma once
#include "engine/widgets/ui.h"
#include "growth/relics/relic_draws.h"

// A heading and a button for each offer of a kind. A tap buys, and the kind's popup shows what was drawn.
engine::Object* DrawButtons(engine::Ui& ui, DrawOffer::Kind kind);
