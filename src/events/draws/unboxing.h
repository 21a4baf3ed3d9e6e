#pragma once
#include "events/season/prizes.h"

// Shows a prize that has been credited already: its box shakes while all that could be in it flickers by, and bursts.
struct Unboxing {
  const char* popup = "상자열기";  // or one of the lucky bags'
  std::string title;
  engine::Picture box;
  std::vector<Reword> possible;
  _Reword_Item won;
  Rarity rarity = Rarity::Rare;

  void From(std::span<const EventPrize> prizes, const _Reword_Item& prize);  // fills the last three
  void Open() const;
};
