#include "progress/passes.h"

#include "server/data_manager.h"

void LevelPass::LevelPass_Init() {
  IsBuy = false;
  Free_List.assign(steps, false);
  Pay_List.assign(steps, false);
}

void PassEvent::PassInit() {
  Free_Count.fill(false);
  Pass_Count.fill(false);
  Monster_Count = 0;
  Pass_initTime = DataManager::Now().AddDays(1);
}
