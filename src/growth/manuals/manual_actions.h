#pragma once
#include "battle/damage.h"
#include "goods/reword.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/specific_sword_info.h"
#include "player/special_swords.h"

// All that is bought with sword paper, and given back for it. An action tells the player how it went, and its caller
// whether it was done. A reset pays back what was spent, less its fee.

// One of the six manuals.
struct Manual {
  static constexpr int kMostLevel = 6;

  Sword_Type sword_Type;
  engine::Property<Special_SwordLevel> PlayerSpecialSwords::* field;
  float (*percent)(Special_SwordLevel level);  // what it gives

  engine::Property<Special_SwordLevel>& Field() const;
  int Level() const { return std::to_underlying(*Field()); }
  int SwordPaper_Price() const;  // of the next level
  bool Buy() const;
};
std::span<const Manual> Manuals();

// The manuals' own popup and their tab beside the arts each write their own log of a reset.
enum class ManualScreen { 비급검술, 비급각성 };
inline const _Reword_Item kManualResetFee{Reword::찢어진비급서, 10'000};
bool ResetManuals(ManualScreen from);

// The fee of resetting the arts or the traits: a ticket where the player has one.
_Reword_Item ArtResetFee();

bool UpgradeArt(Awakening_Sword art, int times);
bool ResetArts();

constexpr int kScoreRefund = 300'000;
constexpr int kTraitsFromScore = 5;  // extensions, which are never given back
bool ExtendScore();
bool ReduceScore();
void UnequipEverywhere();  // for the arena too, as a reduction asks

bool UpgradeTrait(Specific_SwordInfo::Node node, int levels);
bool ResetTraits();
