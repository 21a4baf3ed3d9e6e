#pragma once
#include "engine/base/numbers.h"
#include "engine/base/property.h"

// A quest of the line: the quantity that it asks for, how much of it, and its reward on either server.
struct Quest_Struct {
  int type = 0;
  int detailtype = 0;
  BigInteger targetcount;
  std::string rewardname;
  BigInteger reward;
  BigInteger Global_reward;
};

// The quest line.
class Quest {
 public:
  engine::Property<int> Main_Index;
  engine::Property<int> Sub_Index;  // 0 while the main quest runs, then the repeated quest that follows it
  engine::Property<int> Sub_Quest_Count;
  std::vector<Quest_Struct> Quest_List;

  // Counts for the repeated quest if it is of that kind: 1 levels or executions, 2 kills, 3 stat levels, 4 missions.
  void 반복퀘스트카운팅(int kind, int count) {
    if (Sub_Index > 0 && (Sub_Index - 1) % 4 + 1 == kind) {
      Sub_Quest_Count = engine::AddClamped(Sub_Quest_Count.Get(), count);
    }
  }
};
