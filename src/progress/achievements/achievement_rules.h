#pragma once
#include "engine/drawing/painter.h"
#include "goods/reword.h"
#include "progress/achievements.h"

// What each achievement asks for and pays, how it looks, and its claim.

// All of them, family by family and within one by tier.
const std::vector<AchievementType>& AllAchievements();

int Max_Count(AchievementType type);
int Current_Count(AchievementType type);  // stored, or read off the game
_Reword_Item RewardOf(AchievementType type);
bool AchievementWaits(AchievementType type);

// For the list and for profiles. No title, and a number that isn't known, have "-" and no icon.
struct AchievementLook {
  std::string context = "-";
  engine::PanelLook frame;
  engine::Picture icon;
  int tier = 0;  // within its family
};
AchievementLook Get_Context(AchievementType type);

bool ClaimAchievement(AchievementType type);
// Wears a claimed one as the profile's title.
void Get_Select_Achievement(AchievementType type);
