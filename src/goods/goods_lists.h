#pragma once
#include "goods/reword.h"
#include "shell/parts/odds_list.h"
#include "shell/parts/reveal.h"

// Goods in the shared lists.

Rarity RarityOf(Reword kind);
// A row of an odds list: "Spinel × 500".
Odds OddsOf(const _Reword_Item& item, double weight);
// A notice with what was gained below it, each as its name and amount.
void TellGains(std::string text, std::span<const std::pair<std::string, std::string>> gains);
// The notice that a reward was received, with the sum of each kind.
void TellReward(std::span<const _Reword_Item> items);
// Puts a frame for each item into a grid or row, in place of what stood there: `reveal->Play(GoodsSteps(*grid, won))`.
std::vector<Reveal::Step> GoodsSteps(engine::Object& place, std::span<const _Reword_Item> items, float size = 96);
