#pragma once
#include "engine/objects/object.h"

// Opens the popup of a fatal error, whose only way out ends the game.
engine::Object& ShowError(const std::string& context, const std::string& message);
