#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// What the guild's lobby pays for the minutes that a player is online each day, and his own guild coins.
struct OnlineMission {
  static constexpr int Guild_Online_Rewards_Count = 12;

  std::vector<std::string> Guild_Members_Info;  // who walks in the lobby, the player last; isn't saved

  engine::ServerTime EveryDay_First_Online_Time;  // when the day's minutes begin anew
  bool Online_Time_Updated = false;               // they did, and no batch of saves has run since
  engine::Property<int> Guild_Online_Time;        // minutes
  engine::Property<int> Guild_MyCoin;
  std::vector<bool> Guild_Online_Rewards_Received = std::vector<bool>(Guild_Online_Rewards_Count);

  // Begins a new day once it is due.
  void Guild_Mission_Reset();
  // Pays the own coins for taking part in the raid or the war, and saves them.
  void 길드컨텐츠참여개인코인보상();
};
