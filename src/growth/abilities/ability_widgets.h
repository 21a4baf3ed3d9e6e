#pragma once
#include "engine/widgets/ui.h"
#include "growth/abilities/ability_state.h"
#include "shell/parts/grades.h"

// What the abilities' screens share.

engine::Picture AbilityPicture(Ablity_type type);
inline Rarity RarityOf(Ablity_Rate rate) { return Rarity{std::to_underlying(rate)}; }

// A grade's letter on its frame.
class GradeBadge : public engine::Component {
 public:
  void Set(Ablity_Rate rate);
  engine::Part<engine::Panel> frame;
  engine::Part<engine::Text> letter;
};
GradeBadge* GradeBadgeOf(engine::Ui& ui, const engine::Box& box = {.width = 58, .height = 58});

// A row of three buttons that choose the preset which the hero wears, for the ways into a fight.
void AbilityPresetSwitch(engine::Ui& ui);
