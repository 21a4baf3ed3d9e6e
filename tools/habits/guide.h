#pragma once
#include "progress/guides/guides.h"

// Quests of the first guide, by their rows of its chart.
inline constexpr int kForGoldCave[]{2, 38, 54}, kForTraining[]{5, 30, 55};
inline constexpr int kForRelics[]{11, 16, 24, 32, 41, 49}, kForCommonFinds[]{33}, kForShield[]{35};

// Whether it shows one of them that isn't done yet.
inline bool GuideAsksFor(std::span<const int> quests) {
  if (CurrentGuide() != Guide::Adventure) return false;
  const HearthmarkQuest& guide = Game().Of<HearthmarkQuest>();
  const int last = guide.AdventureGuide_QuestDataRanges(guide.AdventureGuide_StartDate_CalcDay()).second;
  return std::ranges::any_of(quests, [last](int index) {
    const GuideQuest quest{index};
    return index <= last && !quest.IsClaimed() && !quest.Waits();
  });
}
