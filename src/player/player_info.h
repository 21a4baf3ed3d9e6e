#pragma once
#include "engine/property.h"

// One grade of the job ladder.
struct JobInfo {
  BigInteger Damage;
  int64_t HP = 0;
  int Conditionindex = 0;  // 0 attack level, 1 stat-attack level, 2 floor of the altar of darkness
  int Conditioncount = 0;
  int Rewordindex = 0;
  int Rewordcount = 0;
};

// The player: his goods, level, job, techniques, passives and collections.
class PlayerInfo {
 public:
  std::vector<JobInfo> jobInfos;  // by job
};
