#pragma once
#include "goods/reword.h"
#include "shell/game_manager.h"
#include "shell/parts/odds_list.h"

// Goods in the shared lists.

Rarity RarityOf(Reword kind);
// A row of an odds list: "Spinel × 500".
Odds OddsOf(const _Reword_Item& item, double weight);
// The notice that a reward was received, with the sum of each kind. What comes unasked says whence.
void TellReward(std::span<const _Reword_Item> items, std::string text = GameManager::Get_InfoPopUp(InfoType::보상획득));
