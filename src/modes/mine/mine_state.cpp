#include "modes/mine/mine_state.h"

#include "server/data_manager.h"

MineState::Mine_Mineral::Mine_Mineral() : EndTime(DataManager::Now()) {}
