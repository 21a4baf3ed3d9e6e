#pragma once
#include "progress/guides/guides.h"

// Whether the first guide shows one of these quests, by their rows of its chart, and it isn't done yet.
inline bool GuideAsksFor(std::initializer_list<int> quests) {
  if (CurrentGuide() != Guide::Adventure) return false;
  const HearthmarkQuest& guide = *Game().hearthmarkQuest;
  const int last = guide.AdventureGuide_QuestDataRanges(guide.AdventureGuide_StartDate_CalcDay()).second;
  return std::ranges::any_of(quests, [last](int index) {
    const GuideQuest quest{index};
    return index <= last && !quest.IsClaimed() && !quest.Waits();
  });
}
