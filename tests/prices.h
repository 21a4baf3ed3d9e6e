#pragma once
#include "engine/objects/template.h"
#include "engine/widgets/widgets.h"
#include "goods/reword.h"
#include "stand/stand.h"

// Whatever costs goods says so first: on the button, or in the question that it answers.

std::vector<BigInteger> AllHeld();                  // by the kinds of goods
std::string WordsOn(const engine::Button& button);  // its name among them

// What a tap on this button may cost. None for a button without a price.
std::vector<_Reword_Item> PriceSaidOn(const engine::Button& button);

// Taps it and fails the test where more went than it said.
void TapAndCount(Stand& stand, engine::Button& button);

// The same for all buttons with a price on a popup or panel, page by page, with a yes to what they ask.
void PressAllPrices(Stand& stand, const engine::Template& screen);
