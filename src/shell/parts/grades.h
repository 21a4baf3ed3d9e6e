#pragma once
#include "engine/drawing/painter.h"

// The one set of grade colours. A feature maps its own grades onto it, so that purple means the same everywhere:
//
//   cell.frame->look = GradeFrame(Rarity::Epic);
//   line.text->Set(InColor(name, GradeColor(Rarity::Legend)));
enum class Rarity {
  Common,
  Uncommon,
  Rare,
  Epic,
  Legend,
  Mythic,
  Divine
};  // grey, green, blue, purple, gold, red, cyan

engine::Color GradeColor(Rarity rarity);                          // bright, for texts and glows
engine::PanelLook GradeFrame(Rarity rarity);                      // behind a picture
engine::PanelLook GradeCard(Rarity rarity);                       // darker, behind texts
constexpr engine::Color kPaleRed = engine::Color::Hex(0xffaaa2);  // legible on each of these cards

// The same two in any bright colour, such as that of a screen's subject.
engine::PanelLook TintedFrame(const engine::Color& color);
engine::PanelLook TintedCard(const engine::Color& color);
void PlayPrize(Rarity rarity);                                           // the sound with which it is shown
std::string InColor(std::string_view text, const engine::Color& color);  // between colour tags
