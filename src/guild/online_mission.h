#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"
#include "player/costume/costume.h"

// What the guild's lobby pays for the minutes that a player is online each day, and his own guild coins.
struct OnlineMission {
  static constexpr int Guild_Online_Rewards_Count = 12;

  struct Guild_Member_Info_Struct {
    std::string Guild_Member_Info_Nickname, Guild_Member_Info_Job_Title, Guild_Member_Info_InDate;
    Current_Costume Current_Costume_;
  };
  // Who walks in the lobby, the player first. The lobby asks for them once a run; they aren't saved.
  std::vector<Guild_Member_Info_Struct> Guild_Members_Info;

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
