#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The two attendance boards, and the likes that players give each other.
struct Attendance {
  int Attendance_Day = 0;
  engine::ServerTime Attendance_CheckTime;  // of the last claim
  int Event_Attendance_MaxDay = 20;
  int Event_Attendance_Day = 0;
  engine::ServerTime Event_Attendance_CheckTime;

  int Popularity = 0;                      // likes received
  engine::ServerTime Popularity_CheckDay;  // from when the player may like again
  engine::ServerTime Popularity_InitDay;   // when the list of those whom he liked is emptied
  std::vector<std::string> owner_inDate_List;
};
