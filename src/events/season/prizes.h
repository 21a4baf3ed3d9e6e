#pragma once
#include "goods/reword.h"
#include "shell/parts/odds_list.h"

// One outcome of a wheel, a box or any other draw of the events. A count below 1 is a blank.
struct EventPrize {
  _Reword_Item goods;
  double percent = 0;
};

// The index of the one that is won. What the chances leave of 100 % goes to the last. There must be one.
size_t RollPrize(std::span<const EventPrize> prizes);
// The smaller the chance, the grander the show.
Rarity RarityOfChance(double percent);
// For OpenOdds or an OddsTable, with the chances that RollPrize uses.
std::vector<Odds> OddsOfPrizes(std::span<const EventPrize> prizes);
