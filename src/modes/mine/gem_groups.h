#pragma once
#include "player/stats/stat_slot.h"

// The 400 gems stand on one ladder: four tiers of ten colours, and each of these groups has ten levels.
constexpr int kGemLevels = 10, kGemColors = 10, kGemGroups = 40;

// What a group gives for the levels that were ever owned, and its bonus for all ten.
struct GemGroup {
  const char* raises;  // a key of the table 보석
  StatSlot slot;
  const char* bonus_raises;
  int CalculateManager::* bonus_slot;
  int bonus;
  std::array<double, kGemLevels> values;  // percentages, but for the first group's flat attack

  static const GemGroup& Of(int group);
  double Value(int collected) const { return collected < 1 ? 0 : values.at(collected - 1); }
};

int CollectedGems(int group);
void Get_Ablity_Check();  // fills the slots of all groups

// The groups that a draw gives now, and the levels within a group; in percent.
struct GemOdds {
  int first_group;
  std::vector<double> chances;
};
GemOdds Mine_Get_Rate();
constexpr std::array<double, 7> kGemLevelChances{40, 20, 15, 10, 8, 5, 2};
