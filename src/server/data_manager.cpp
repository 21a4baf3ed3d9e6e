#include "server/data_manager.h"

#include "engine/device.h"

DataManager* DataManager::instance = nullptr;

DataManager::DataManager() {
  if (!instance) instance = this;
}

DataManager::~DataManager() {
  if (instance == this) instance = nullptr;
}

engine::ServerTime DataManager::Get_Init_12AM_ServerTime() { return Now().Date().AddDays(1); }

engine::ServerTime DataManager::Get_Init_Monday_12AM_ServerTime() {
  const engine::ServerTime midnight = Get_Init_12AM_ServerTime();
  return midnight.AddDays((8 - midnight.DayOfWeek()) % 7);
}

engine::ServerTime DataManager::Get_Init_MonthFirstDay_12AM_ServerTime() {
  const engine::ServerTime midnight = Get_Init_12AM_ServerTime();
  return midnight.Day() == 1 ? midnight : midnight.AddDays(1 - midnight.Day()).AddMonths(1);
}
void DataManager::TransactionSave(const std::vector<TableList>&) {}
void DataManager::SaveAndQuit() { engine::device::Quit(); }
