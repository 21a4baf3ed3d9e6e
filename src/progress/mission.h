#pragma once
#include "engine/base/numbers.h"
#include "goods/reword.h"
#include "guild/online_mission.h"
#include "progress/achievements.h"

// A mission. A repeated one pays each time its progress has grown by the target, one of the adventure road once.
struct Missions {
  std::string MissionContext;  // the key of its text
  engine::Property<int> Current_progress;
  int Max_Count = 1;
  Reword reword = Reword::스피넬;
  int Reword_Count = 0;
  bool IsClear = false;  // claimed, on the adventure road

  bool IsReached() const { return Current_progress >= Max_Count; }
  // What the completed targets pay; before the first, what that one will.
  BigInteger Total_Reword_Count() const { return BigInteger(Reword_Count) * std::max(Current_progress / Max_Count, 1); }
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
  int 모험의길클리어개수가져오기() const;  // the claimed missions of the adventure road

  std::array<Missions, 6> mission_;  // by MissionList
  std::vector<AdventureRoadMissions> adventureRoadMissions_;
};
