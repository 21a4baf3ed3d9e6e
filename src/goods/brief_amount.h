#pragma once
#include "prelude.h"

// An amount in at most six digits, for frames and pills. Where its first unit has three or four, the second is less
// than a percent, and goes.
std::string BriefAmount(const BigInteger& amount);
