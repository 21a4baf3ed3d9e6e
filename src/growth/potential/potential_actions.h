#pragma once
#include "goods/paid_action.h"

constexpr int kPotentialLevel = 130'000;  // of the hero, that opens it

PaidAction PotentialAwakening();
PaidAction StatReinforce(size_t index);  // by 잠재능력종류
