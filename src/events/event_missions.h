#pragma once
#include "engine/objects/time.h"
#include "events/mission_adventure.h"

// The season's five daily missions.
struct EventMissions {
  std::array<bool, 5> ClearedEventMissions{};  // claimed today
  std::array<engine::Property<int>, 5> ClearedEventMissionsCount;
  engine::ServerTime MissionsResetTime;
  bool CanFinalRewardExchange = false;     // the final reward was taken
  engine::Property<int> FallenLeafBasket;  // what each of them pays

  // Begins a new day once it is due.
  void ResetEventMissions();
};

// Counts what the player has done for the daily missions and for the mission adventure. Saves nothing.
using EventMissionKind = MissionAdventure::미션어드벤처_Type;
void CountForEventMissions(EventMissionKind kind, int count = 1);
