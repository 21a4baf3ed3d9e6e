#pragma once
#include "prelude.h"

constexpr int kPotentialLevel = 130'000;  // of the hero, that opens it

// These tell why where they refuse.
bool PotentialAwakening();
bool StatReinforce(size_t index);  // by 잠재능력종류
