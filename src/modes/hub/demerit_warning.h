#pragma once
#include "prelude.h"

enum class Ablity_type;

// Calls `enter`; where the applied abilities have `demerit`, only after the player has read the warning of the mode's
// popup and agreed.
void EnterDespite(Ablity_type demerit, std::string_view popup, std::function<void()> enter);
