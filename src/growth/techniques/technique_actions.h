#pragma once
#include "player/techniques.h"

constexpr int kLastTechnique = std::to_underlying(Swordsmanship::불멸의트리플스탭);
constexpr int kNeverLearned = std::numeric_limits<int>::max();  // the level that a technique without rows needs
// The first of a technique's rows has its description and the level that it needs; the others are its later steps.
const Sword_Struct& TechniqueInfo(int technique, int step = 0);
int LearnedTechniques();

// Only the next one can be learned, once the hero has its level.
bool CanLearnTechnique(int technique);
bool LearnTechnique(int technique);

// Equips a base technique that was learned, and builds the main scene anew with it.
bool EquipTechnique(int technique);
// The same in the middle of the fight.
bool ChooseTechnique(int technique);
// The newest technique is a base one that he has just learned and doesn't fight with, or he still has none.
bool NewTechniqueWaits();
