#pragma once
#include "growth/arcana/artifact.h"
#include "shell/parts/grades.h"

// How a glyph looks wherever it is shown: its element's picture on the frame of its grade.

inline engine::Picture GlyphPicture(아티펙트::Kinds element) {
  constexpr std::array kPictures{"", "🔥", "💧", "⛰️", "🌪️", "☀️", "🌑"};
  return kPictures.at(static_cast<size_t>(element));
}

inline Rarity GlyphRarity(int grade) {
  using enum Rarity;
  constexpr std::array kByGrade{Common, Common, Uncommon, Uncommon, Rare, Rare, Epic, Legend, Mythic, Divine};
  return kByGrade.at(static_cast<size_t>(std::clamp(grade, 0, Artifact::MaxRate - 1)));
}
