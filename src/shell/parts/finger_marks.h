#pragma once
#include "engine/widgets/widgets.h"

// What screens say to the finger that shows a new player the next button.

// Beside a button that buys on and on while it is held. There the hand lies still, as his should.
class HoldHere : public engine::Component {};

// The name of a button that closes a result.
inline constexpr char kGoOn[] = "go on";

// Calls the first cards of a menu after the screens that they open, so that a way may lead over them.
void NameCards(const engine::Object& menu, const std::vector<std::string>& screens);
