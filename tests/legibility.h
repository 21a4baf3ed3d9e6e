#pragma once
#include "engine/base/geometry.h"

// From 1 for the same brightness to 21 for black and white.
float Contrast(const engine::Color& a, const engine::Color& b);
constexpr float kLeastContrast = 4.5f;

// What is wrong with the texts that show now, a line each: too small or too faint, beyond their panel or the screen, on
// each other, unfilled, without a letter in the fonts, or in the English game Korean or "X 3". The sweep asks it of
// every template; a test may ask after its own taps. Whatever shows what a player wrote is `Text::plain`.
std::vector<std::string> IllegibleTexts();
