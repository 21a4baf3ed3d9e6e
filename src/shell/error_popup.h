#pragma once
#include "engine/objects/object.h"

// Opens the popup of a fatal error, whose only way out ends the game; or else he may try `again`, where the trouble may
// be over in a moment. While it is open, all that runs on its own stands still and no other error counts.
void ShowError(const std::string& context, const std::string& message, std::function<void()> again = nullptr);
void ShowError(const std::string& key);  // what `LoadingText` says of it: `key`_0 and `key`_1
engine::Object* ShownError();            // none without one
