#include "modes/hub/mode_visits.h"
#include "progress/mission.h"
#include "server/data_manager.h"
#include "stand/late_player.h"

namespace {

// A guild lives at the service, so he has only what a former one left him.
const LateLines kGuild(LateTurn::Features, [](GameManager& game) {
  game.mission->Guild_MyCoin = 9'400;
  game.mission->Guild_Online_Time = 48;
  game.mission->EveryDay_First_Online_Time = DataManager::Get_Init_12AM_ServerTime();
  std::fill_n(game.mission->Guild_Online_Rewards_Received.begin(), 3, true);
  game.Of<ModeVisits>().GuildRade_UI = game.Of<ModeVisits>().GuildWar_UI = 1;
});

}  // namespace
