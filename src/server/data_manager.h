#pragma once
#include "engine/property.h"
#include "engine/time.h"
#include "server/tables/table_list.h"

// Stands between the game and its service: the clock of the server, the load at the start and every save.
class DataManager {
 public:
  DataManager();
  ~DataManager();

  static DataManager* instance;
  // Whether the effects on play run; not without a data manager.
  static bool IsComplete() { return instance && instance->Is_Complete; }

  // Set once the start has loaded everything. Until then, setting a record's values has no effects on play.
  bool Is_Complete = false;
  int 현재서버 = 0;  // 0 Korea, 1 Global
  engine::ServerTime local_Time;
  engine::Property<bool> Is_HotTime;  // the game clock is inside the hot-time window
  // The minutes for which the player was away and not yet paid; what is beyond 16 hours doesn't count.
  engine::Property<double> OfflineTime{0, [](double& minutes) { minutes = std::clamp(minutes, 0.0, 960.0); }};
  std::vector<std::string> 법사대사리스트;  // what the walking mage says

  // Saves the records of these tables, all or none.
  void TransactionSave(const std::vector<TableList>& tables);
  void Server_Save(TableList table) { TransactionSave({table}); }

  // Saves everything and ends the game, after ten seconds at the latest.
  void SaveAndQuit();

  // The game clock; the first day of year 1 until the server has told its time.
  static engine::ServerTime Now() { return instance ? instance->local_Time : engine::ServerTime(); }
  // The first midnight after now, and the first that begins a Monday or a month.
  static engine::ServerTime Get_Init_12AM_ServerTime();
  static engine::ServerTime Get_Init_Monday_12AM_ServerTime();
  static engine::ServerTime Get_Init_MonthFirstDay_12AM_ServerTime();
};
