#pragma once
#include "engine/drawing/painter.h"
#include "progress/mission.h"

// The repeated missions and the adventure road: their rules and claims.

bool MissionsWait();
// Pays every completed target of the repeated missions, and leaves the remainders.
bool All_Get_Reword();

// A mission of the road, by its place in the record.
struct RoadMission {
  size_t category = 0, index = 0;
  bool operator==(const RoadMission&) const = default;

  Missions& Get() const;
  std::string Text() const;
  engine::Picture IconImage() const;
  int Progress() const;  // read off its feature
  bool Waits() const;
  bool Claim() const;
};

inline constexpr int kQuestsBeforeRoad = 51;
bool IsRoadOpen();
// All of them in the order of the list: by feature, the claimed ones last.
std::vector<RoadMission> RoadMissions();
// As a new player's record has them.
std::vector<AdventureRoadMissions> NewAdventureRoad();
