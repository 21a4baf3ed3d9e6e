#include "modes/hub/mode_visits.h"
#include "stand/late_player.h"

namespace {

// His points and ranks are the service's, which begins empty.
const LateLines kArenaAndCave(LateTurn::Features, [](GameManager& game) {
  ModeVisits& seen = game.Of<ModeVisits>();
  seen.WisdomWave_UI = seen.Pve_UI = 1;
});

}  // namespace
