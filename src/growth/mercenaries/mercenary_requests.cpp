#include "growth/mercenaries/mercenary_state.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/red_dot.h"

static const DotRule kDot(
    "용병의뢰", [] { return Game().Of<MercenaryState>().용병의뢰_CompleteCheck(); },
    [](RedDot& dot) { dot.Watch(Game().Of<MercenaryState>().ProceedingList); });

bool MercenaryState::용병의뢰_CompleteCheck() const {
  return std::ranges::any_of(*ProceedingList,
                             [](const Request_Info& request) { return request.EndTime < DataManager::Now(); });
}
