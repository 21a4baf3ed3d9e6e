#pragma once
#include "engine/property.h"
#include "engine/time.h"
#include "goods/reword.h"

// The main stage: its progress, its monsters and the gold cave's counters.
class Stage {
 public:
  int Change_Platinum_Stage = 4201;  // from this stage on, platinum is paid instead of gold
  // The highest stage reached. A value below 1 is ignored.
  engine::Property<int> current_Stage{1, [this](int& stage) { stage = reached_ = stage < 1 ? reached_ : stage; }};
  engine::Property<int> Select_Stage{1};  // the stage being fought

  int GD_Max_Enter_Count = 3;
  engine::Property<int> GD_Enter_Count;
  engine::ServerTime Init_DateTime;
  engine::Property<int> SaveSpinel;
  int LimitSpinel = 500;
  engine::Property<int> GD_Ticket;
  engine::Property<BigInteger> GD_Maxdamage;
  engine::Property<Reword> GD_Select_Reword;

 private:
  int reached_ = 1;
};
