#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The training ground's entries.
class TrainingCenter {
 public:
  int TC_Max_Enter_Count = 5;
  engine::Property<int> TC_Enter_Count;  // free entries left today
  engine::ServerTime Init_DateTime;
  engine::Property<int> SaveCoverstone{0, [this](int& bank) { Cap(bank); }};  // the bank, which every run pays
  int LimitCoverStone = 5000;
  engine::Property<int> TC_Ticket;
  engine::Property<int> TC_MaxKill;
  engine::ServerTime TC_MaxKill_Time;  // when the best kill count expires

  int Get_LimitCoverStone() const;

 private:
  void Cap(int& bank) const;
};
