#pragma once
#include "events/minigames/game_rankings.h"
#include "events/minigames/gate/secret_gate.h"

extern const Attraction kGate;
extern const std::array<GameRanking, 3> kGateRankings;  // by course

constexpr int kPortals = 3;  // on each floor
using GateCourse = SecretGate::랭킹타입;

constexpr int FloorsOf(GateCourse course) { return 10 + 5 * std::to_underlying(course); }
const GameRanking& RankingOf(GateCourse course);
// The same for every player. Floors count from 1.
int RightPortal(engine::ServerTime day, GateCourse course, int floor);

bool HasGateEntry();  // today's is still unused
bool EnterSecretGate(GateCourse course);

// The climb that was last entered. Past midnight it goes on by the new day's path, and counts for that day.
class GateRun {
 public:
  enum class End { None, Cleared, Failed };
  GateRun();

  void Portal_Movement(int potal_Index);
  int Passed() const { return end == End::Cleared ? Current_Floor : Current_Floor - 1; }

  const GateCourse course;
  int Current_Floor = 1;
  End end = End::None;
  bool posted = true;
  bool re_entry = false;  // somebody had cleared the course meanwhile, so the day's entry is free again

 private:
  void Finish(End how);
};
