#pragma once
#include "server/tables/codec.h"

// A pass whose steps open at hero levels that rise evenly. Each step is claimed once on the free and on the paid track.
struct LevelPass {
  int steps = 0;
  int first_level = 0;
  int levels_a_step = 0;

  engine::Property<bool> IsBuy;
  std::vector<bool> Free_List = std::vector<bool>(steps);
  std::vector<bool> Pay_List = std::vector<bool>(steps);
  STORED_MEMBERS(LevelPass, IsBuy, Free_List, Pay_List)

  // Not bought, nothing claimed.
  void LevelPass_Init();
  int Level(int step) const { return first_level + step * levels_a_step; }
};

// The day's pass, whose tiers open with the monsters killed.
struct PassEvent {
  static constexpr std::array<int, 16> DailyPass_Monster_Killing_Conditions = {
      200, 400, 700, 1000, 1400, 1800, 2400, 3000, 3500, 4000, 4500, 5000, 5500, 6000, 8000, 10000};

  engine::Property<bool> Pass_Event;  // the paid track is bought
  std::array<bool, 16> Free_Count{};
  std::array<bool, 16> Pass_Count{};
  engine::ServerTime Pass_initTime;
  engine::Property<int> Monster_Count;
  STORED_MEMBERS(PassEvent, Pass_Event, Free_Count, Pass_Count, Pass_initTime, Monster_Count)

  // A new day: nothing is claimed or killed. What was bought stays.
  void PassInit();
  // The same, where the next midnight lies beyond the time at which it is due.
  void PassInitCheck(engine::ServerTime InitTime);
};

// The passes that the player's purchases keep.
struct Passes : PassEvent {
  std::array<LevelPass, 8> Levelpass{{{29, 300, 150},
                                      {40, 5400, 400},
                                      {31, 22000, 600},
                                      {31, 40600, 600},
                                      {31, 60000, 600},
                                      {31, 80000, 1000},
                                      {31, 115000, 1500},
                                      {31, 162000, 2000}}};
};
