#include "modes/mine/mine_state.h"

#include "server/game_clock.h"
#include "server/play.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/red_dot.h"

static const DotRule kDot(
    "광산", [] { return Mine().Mine_Minelral_CompleteCheck(); },
    [](RedDot& dot) { dot.Watch(Mine().Mine_Icon_MineNoticeEvent); });

MineState::Mine_Mineral::Mine_Mineral() : EndTime(Now()) {}

void MineState::FloorChanged() {
  if (IsInPlay()) Save();
}

bool MineState::Mine_Minelral_CompleteCheck() const {
  return std::ranges::any_of(Mine_Mineral_List,
                             [](const Mine_Mineral& slot) { return slot.Is_Proceed && slot.EndTime < Now(); });
}
