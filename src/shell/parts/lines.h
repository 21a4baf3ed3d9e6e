#pragma once
#include "engine/widgets/ui.h"

// Texts that are set later, in the forms that many screens need.

engine::Text* OneLine(engine::Ui& ui, const engine::TextLook& look, const engine::Box& box = {});  // never wraps
// What a player wrote, whose tags mean nothing: one line of it, and several.
engine::Text* PlainText(engine::Ui& ui, const engine::TextLook& look, const engine::Box& box = {});
engine::Text* PlainLines(engine::Ui& ui, const engine::TextLook& look, const engine::Box& box = {});
// Something that has to be met, with a mark for whether it is: to many players, red and green are one colour.
void ShowCondition(engine::Text& text, const std::string& condition, bool met);
// "MAX", which stands in the place of a button when there is nothing more to buy.
engine::Text* MaxMark(engine::Ui& ui, const engine::Box& box = {});
