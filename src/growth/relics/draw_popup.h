#pragma once
#include "engine/widgets/ui.h"
#include "growth/relics/relic_draws.h"

// A heading and a button for each offer of some kinds. A tap buys, and the kind's popup shows what was drawn.
struct DrawButtons : engine::Component {
  void Update();  // while the draws would be refused, the reason stands in their place

  const DrawOffer* first = nullptr;  // its conditions are those of all
  engine::Part<engine::Object> offers;
  engine::Part<engine::Text> refusal;
};
DrawButtons* DrawButtonsOf(engine::Ui& ui, std::initializer_list<DrawOffer::Kind> kinds);
