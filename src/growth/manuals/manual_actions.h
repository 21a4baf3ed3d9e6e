#pragma once
#include "battle/damage.h"
#include "goods/paid_action.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "player/special_swords.h"

// All that is bought with sword paper, and given back for it. A reset pays back what was spent, less its fee.

// One of the six manuals.
struct Manual {
  static constexpr int kMostLevel = 6;

  Sword_Type sword_Type;
  engine::Property<Special_SwordLevel> PlayerSpecialSwords::* field;
  float (*percent)(Special_SwordLevel level);  // what it gives

  engine::Property<Special_SwordLevel>& Field() const;
  int Level() const { return std::to_underlying(*Field()); }
  PaidAction Buy() const;
};
std::span<const Manual> Manuals();

// The manuals' own popup and their tab beside the arts each write their own log of a reset.
enum class ManualScreen { 비급검술, 비급각성 };
PaidAction ResetManuals(ManualScreen from);

PaidAction UpgradeArt(Awakening_Sword art, int times);
PaidAction ResetArts();  // like that of the traits, for a ticket where the player has one

constexpr int kScoreRefund = 300'000;
constexpr int kTraitsFromScore = 5;  // extensions, which are never given back
PaidAction ExtendScore();
PaidAction ReduceScore();
void UnequipEverywhere();  // for the arena too, as a reduction asks

PaidAction UpgradeTrait(Specific_SwordInfo::Node node, int levels);
PaidAction ResetTraits();
