#pragma once
#include "engine/objects/object.h"

// Opens the popup of a fatal error, whose only way out ends the game. While it is open, all that runs on its own stands
// still and no other error counts.
void ShowError(const std::string& context, const std::string& message);
engine::Object* ShownError();  // none without one
