#include "modes/mine/mine_state.h"

#include "server/data_manager.h"

MineState::Mine_Mineral::Mine_Mineral() : EndTime(DataManager::Now()) {}

bool MineState::Mine_Minelral_CompleteCheck() const {
  return std::ranges::any_of(
      Mine_Mineral_List, [](const Mine_Mineral& slot) { return slot.Is_Proceed && slot.EndTime < DataManager::Now(); });
}
