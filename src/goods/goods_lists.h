#pragma once
#include "goods/reword.h"
#include "shell/game_manager.h"
#include "shell/parts/odds_list.h"
#include "shell/parts/reveal.h"

// Goods in the shared lists.

Rarity RarityOf(Reword kind);
// A row of an odds list: "Spinel × 500".
Odds OddsOf(const _Reword_Item& item, double weight);
// The notice that a reward was received, with the sum of each kind. What comes unasked says whence.
void TellReward(std::span<const _Reword_Item> items, std::string text = GameManager::Get_InfoPopUp(InfoType::보상획득));
// Puts a frame for each item into a grid or row, in place of what stood there: `reveal->Play(GoodsSteps(*grid, won))`.
std::vector<Reveal::Step> GoodsSteps(engine::Object& place, std::span<const _Reword_Item> items, float size = 96);
