#pragma once
#include "engine/base/numbers.h"
#include "goods/reword.h"
#include "guild/online_mission.h"
#include "progress/achievements.h"

// A mission. A repeated one pays each time its progress has grown by the target, one of the adventure road once.
struct Missions {
  std::string MissionContext;
  engine::Property<int> Current_progress;
  int Max_Count = 1;
  Reword reword = Reword::스피넬;
  int Reword_Count = 0;
  bool IsClear = false;  // claimed, on the adventure road
};

// The missions of the adventure road that belong to one growth feature.
struct AdventureRoadMissions {
  std::string AdventureRoadTitle;
  std::vector<Missions> AdventureRoadMissionList;
};

enum class MissionList { 미션1번, 미션2번, 미션3번, 미션4번, 미션5번, 미션6번 };

// Missions and achievements.
class Mission : public Achievements, public OnlineMission {
 public:
  Mission();

  // Counts for one of the repeated missions.
  void Get_Mission(MissionList mission, int count) {
    engine::Property<int>& progress = mission_.at(std::to_underlying(mission)).Current_progress;
    progress = engine::AddClamped(progress.Get(), count);
  }

  std::array<Missions, 6> mission_;  // by MissionList
  std::vector<AdventureRoadMissions> adventureRoadMissions_;
};
