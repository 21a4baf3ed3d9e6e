#pragma once
#include "prelude.h"

// From this stage on, gold and platinum can be exchanged for each other.
constexpr int kGoldExchangeStage = 4000;

// Makes so many exchanges at a counter with fixed prices, named like its popup, or tells why not.
bool Exchange(std::string_view counter, int count);
