#include "events/minigames/marble/marble_board.h"
#include "stand/late_player.h"

namespace {

const LateLines kMarble(LateTurn::Features, [](GameManager& game) { game.Of<MarbleBoard>().FinishesCount = 12; });

}  // namespace
