#pragma once
#include "goods/paid_action.h"
#include "player/costume/costume.h"

// One part of a costume, and what the player can do with it.
struct CostumePart {
  Costume_Parts_Type type;
  int number;

  enum class State {
    Worn,
    Owned,
    ForSale,
    NeedsWeapon,  // comes with a tier of the weapon
    NeedsLevel,
    InItsEvent,  // is sold once that is over
    NotSold,     // comes with a package or a game
  };
  static constexpr int kLimitedAboveLevel = 20000;

  Costume_Purchase_Type Kind() const;
  State GetState() const;
  std::optional<int> WeaponTier() const;  // from which on a sword is the player's

  PaidAction Buy() const;
  bool Wear() const;  // one that he owns. The table goes with the next save.
};

// The basic hair, tops, eyes and bottoms that he lacks.
std::vector<CostumePart> BasicCostumesForSale();

// Makes the swords of the weapon's tiers so far the player's.
void UnlockSwords();
