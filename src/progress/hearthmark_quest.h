#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The growth guides: a week of quests, then rounds of five quests, then a board of twenty days.
class HearthmarkQuest {
 public:
  enum class RewardType {
    Exp,
    Spinel,
    Coverstone,
    Soulstone,
    Powder,
    Offering,
    Swordpaper,
    Abilitystone,
    Soldiermark,
    Crystal,
    GoldenKey,
    PropertyExp
  };

  struct AdventureGuide_QuestData {
    std::string QuestIndex;  // names its day
    std::string QuestName;
    std::string QuestContent;
    int QuestActive = 0;  // 1: counted in AdventureGuide_ActiveTypeQuests
    int QuestCondition = 0;
    HearthmarkQuest::RewardType RewardType{};
    BigInteger RewardCount;
  };

  struct FastGrowth_QuestData {
    std::string Title;
    int MaxProgressCount = 0;
    HearthmarkQuest::RewardType RewardType{};
    BigInteger RewardCount;
  };

  // The five quests of a round of fast growth.
  enum Slot { kAlbumRewards, kKills, kMinutes, kBosses, kCaveFloors, kSlots };

  HearthmarkQuest();

  static bool HasGuides();  // the global server has none

  std::vector<AdventureGuide_QuestData> AdventureGuide_QuestDatas;
  std::vector<bool> AdventureGuide_QuestClearDatas;  // by quest
  std::vector<int> AdventureGuide_ActiveTypeQuests;  // progress of the counted quests
  engine::ServerTime AdventureGuide_StartDate;
  bool IsClick = false;
  int AdventureGuide_StartDate_CalcDay() const;  // the newest open day, 0 to 6
  // The first and the last quest of a day, which counts from 0.
  std::pair<int, int> AdventureGuide_QuestDataRanges(int currentDay) const;
  size_t AdventureGuide_QuestIndexToActiveIndex(int questIndex) const;  // a counted quest's place among the counters
  // Counts for a quest up to its target, logs and saves. What is done before its day has opened is lost.
  void AdventureGuide_ActiveTypeQuest_Set(int questIndex, int value);

  std::vector<FastGrowth_QuestData> FastGrowth_QuestDatas;  // ten rounds of five
  int FastGrowth_QuestProgressRound = 0;
  std::array<int, kSlots> FastGrowth_QuestsProgress{};
  std::array<bool, kSlots> FastGrowth_QuestsClear{};
  // The current round's quest of a slot. Rounds after the tenth begin anew with the first one's.
  size_t FastGrowth_Quest(int slot) const;
  void FastGrowth_Progress(int slot, int value);  // up to the quest's target
  // The same with a line in the game's log, for a hero who has these quests and hasn't finished this one.
  void FastGrowth_Quest_Set(int index, int value, bool autoSave);

  engine::ServerTime AdventureSupportAttendance_StartDate;
  std::array<bool, 21> AdventureSupportAttendance_ClaerDatas{};  // twenty days and the final reward

  // The guide to show: 1 growth quests, 2 support attendance, 3 none.
  engine::Signal<int> GrowthQuest_Icon_HearthmarkQuest_Change;
};
