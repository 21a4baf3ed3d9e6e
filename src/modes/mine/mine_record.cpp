#include "modes/mine/mine_record.h"

#include "server/data_manager.h"

MineRecord::Mine_Mineral::Mine_Mineral() {
  if (DataManager::instance) EndTime = DataManager::instance->local_Time;
}
