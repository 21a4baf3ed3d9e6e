#include "store/store.h"

#include "events/event.h"
#include "growth/weapon/weapon.h"
#include "player/costume/costume.h"
#include "stand/late_player.h"
#include "store/wardrobe/wardrobe.h"

namespace {

// He has taken the first free packages, has bought a little, knows the egg shop, and owns a few parts of each type.
const LateLines kStore(LateTurn::Features, [](GameManager& game) {
  for (auto& claimed : game.Of<Event>().Event_Package_Beginner | std::views::take(4)) claimed = true;
  game.Of<Store>().AdventureSupportPackage_Purchased[0] = true;
  game.Of<Store>().Weekend_Ability = 1;
  game.Of<Store>().Weekend_MeritSet = 2;
  game.Of<Store>().Mileage_Powder_Count = 4;
  game.Of<Store>().Mileage_PetSkillReset_Count = 1;
  game.Of<Store>().Mysterious_LevelPoint = 9000;
  for (Costume::Parts& type : game.Of<Costume>().parts | std::views::take(4)) {
    for (Costume::Costume_Item& item : type.items | std::views::take(5)) item.Is_Buy = true;
  }
});

// He wields the newest sword that his weapon has brought.
const LateLines kSword(LateTurn::Last, [](GameManager& game) {
  UnlockSwords();
  const auto sword = Weapon::SwordOfTier(game.Of<Weapon>().Weapon_Type);
  if (sword) CostumePart{Costume_Parts_Type::무기, *sword}.Wear();
});

}  // namespace
