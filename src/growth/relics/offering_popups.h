#pragma once
#include "engine/widgets/ui.h"

// The list of the offerings, which their own popup and that of the relics both show.
engine::Object* OfferingsPage(engine::Ui& ui, float height);
