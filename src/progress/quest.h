#pragma once
#include "engine/property.h"

// The quest line.
class Quest {
 public:
  // Raised when what a quest may ask for has changed: its kind and, within it, which.
  engine::Signal<int, int> NewQuestInfo_QuestMainEvent;
  engine::Signal<> QuestInfo_QuestEvent;  // the older display
};
