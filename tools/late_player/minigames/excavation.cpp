#include "events/minigames/excavation/relic_excavation.h"
#include "stand/late_player.h"

namespace {

const LateLines kExcavation(LateTurn::Features, [](GameManager& game) {
  RelicExcavation& digging = game.Of<RelicExcavation>();
  for (const int cell : digging.RelicExcavationTreasureStatus_List.back().SpaceIndices) {
    digging.RelicExcavationStatus_List[cell].IsOpen = true;
  }
});

}  // namespace
