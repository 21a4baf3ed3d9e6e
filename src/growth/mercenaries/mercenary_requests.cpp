#include "growth/mercenaries/mercenary_state.h"
#include "server/data_manager.h"

bool MercenaryState::용병의뢰_CompleteCheck() const {
  return std::ranges::any_of(*ProceedingList,
                             [](const Request_Info& request) { return request.EndTime < DataManager::Now(); });
}
