#include "store/counters.h"

#include "server/data_manager.h"

void DailyItem::Daily_Init() {
  ClearStored(*this);
  InitTime = DataManager::Now().AddDays(1);
}

void Weekend_Store::Weekend_Init() {
  ClearStored(*this);
  Weekend_initTime = DataManager::Get_Init_MonthFirstDay_12AM_ServerTime();
}

void Mileage_Store::Mileage_Init() {
  ClearStored(*this);
  Mileage_InitTime = DataManager::Get_Init_Monday_12AM_ServerTime();
}
