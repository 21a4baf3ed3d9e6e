#include "store/store.h"

#include "events/event.h"
#include "stand/late_player.h"
#include "store/costume.h"
#include "store/wardrobe/wardrobe.h"

namespace {

// He has taken the first free packages, has bought a little, knows the egg shop, and owns a few parts of each type.
const LateLines kStore(LateTurn::Features, [](GameManager& game) {
  for (auto& claimed : game.event_->Event_Package_Beginner | std::views::take(4)) claimed = true;
  game.store->AdventureSupportPackage_Purchased[0] = true;
  game.store->Weekend_Ability = 1;
  game.store->Weekend_MeritSet = 2;
  game.store->Mileage_Powder_Count = 4;
  game.store->Mileage_PetSkillReset_Count = 1;
  game.store->Mysterious_LevelPoint = 9000;
  for (Costume::Parts& type : game.costume->parts | std::views::take(4)) {
    for (Costume::Costume_Item& item : type.items | std::views::take(5)) item.Is_Buy = true;
  }
});

// He has done so whenever he was asked.
const LateLines kSword(LateTurn::Last, [](GameManager&) { WieldNewestSword(); });

}  // namespace
