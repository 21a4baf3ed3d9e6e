#pragma once
#include "goods/reword.h"

// What a common monster may drop besides its gold and exp: a fresh roll for each kind.
void RollDrops(std::vector<_Reword_Item>& rewards);
// In percent, without the kinds of a season.
std::vector<std::pair<Reword, float>> DropChances();

// What an execution may bring on top.
std::vector<_Reword_Item> RollExecutionDrops();

// What the death of a common monster, or of the bonus monster, teaches of the sword's element.
void TeachElement();
// Counts a common monster's death for the missions, quests, passes and collections. Collections count from 1.
void CountKill(int collection);
