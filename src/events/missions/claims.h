#pragma once
#include "events/mission_adventure.h"
#include "goods/reword.h"

// --- The five daily missions ---

struct Event_Mission_Data {
  const char *content, *picture;  // its text's key
  int maxCount;
  _Reword_Item reward;
};
constexpr int kBasketsAMission = 3;
std::span<const Event_Mission_Data> Get_Event_Mission_Datas();
bool EventMissionWaits(size_t mission);
bool ClaimEventMission(size_t mission);

// What the baskets buy.
struct BasketReward {
  int baskets;
  _Reword_Item reward;
  bool once;

  bool IsTaken() const;
  bool Take() const;
};
extern const BasketReward finalRewardInfo, repeatRewardInfo;

// --- The mission adventure ---

struct AdventureMission {
  MissionAdventure::미션어드벤처_Type type;
  int count, target;  // play time in minutes
  bool IsClear() const { return count >= target; }
};
constexpr int kMissionsForAStep = 5;
std::vector<AdventureMission> AdventureMissions();  // of the current step; none after the last
int ClearAdventureMissions();
std::array<_Reword_Item, 3> AdventureRewards(size_t step);  // its goods, gold and exp
bool ClaimAdventureStep();

// --- Play time ---

size_t ReachedPlayTimeSteps();
std::vector<size_t> DuePlayTimeSteps();  // reached, not taken, and on a track that he owns
bool ClaimPlayTime();
