#pragma once
#include "goods/reword.h"

// From this stage on, gold and platinum can be exchanged for each other.
constexpr int kGoldExchangeStage = 4000;
BigInteger GoldOfAPlatinum();
// Pays gold for so much platinum, or so much platinum for gold; or tells why not.
bool ExchangeGold(Reword pays, int platinum);

constexpr int kDebrisToProcess = 300;  // for one processed debris
// Makes so many exchanges at a counter with fixed prices, named like its popup, or tells why not.
bool Exchange(std::string_view counter, int count);
