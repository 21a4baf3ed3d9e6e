#include "store/store.h"

#include "events/event.h"
#include "stand/late_player.h"
#include "store/costume.h"

namespace {

// He has taken the first free packages, knows the egg shop, and owns a few parts of each type.
const LateLines kStore(LateTurn::Features, [](GameManager& game) {
  for (auto& claimed : game.event_->Event_Package_Beginner | std::views::take(4)) claimed = true;
  game.store->Mysterious_LevelPoint = 9000;
  for (Costume::Parts& type : game.costume->parts | std::views::take(4)) {
    for (Costume::Costume_Item& item : type.items | std::views::take(5)) item.Is_Buy = true;
  }
});

}  // namespace
