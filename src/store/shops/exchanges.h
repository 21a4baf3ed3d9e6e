#pragma once
#include "goods/paid_action.h"

struct DailyItem;

// From this stage on, gold and platinum can be exchanged for each other.
constexpr int kGoldExchangeStage = 4000;
BigInteger GoldOfAPlatinum();
// Pays gold for so much platinum, or so much platinum for gold.
PaidAction ExchangeGold(Reword pays, int platinum);

constexpr int kDebrisToProcess = 300;  // for one processed debris
// Makes so many exchanges at a counter with fixed prices, named like its popup.
PaidAction Exchange(std::string_view counter, int count);

// What the way to such a counter shows of it.
struct CounterTerms {
  Reword gets;
  engine::Property<int> DailyItem::* count;  // of today's exchanges; none without a limit
  int limit, from_tier;
};
CounterTerms TermsOf(std::string_view counter);
