#pragma once
#include "engine/objects/object.h"

// Opens the popup of a fatal error, whose only way out ends the game.
engine::Object& ShowError(const std::string& context, const std::string& message);
// Adds a way on to that popup, where the trouble may be over in a moment.
void OfferToTryAgain(engine::Object& error, std::function<void()> again);
