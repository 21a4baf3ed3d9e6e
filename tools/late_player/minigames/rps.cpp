#include "events/minigames/rps/rock_paper_scissors.h"
#include "stand/late_player.h"

namespace {

const LateLines kDuels(LateTurn::Features,
                       [](GameManager& game) { game.Of<RockPaperScissors>().Event_RockPaperScissors_Info = "GG!"; });

}  // namespace
