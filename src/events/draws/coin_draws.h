#pragma once
#include "events/season/prizes.h"

// The draws that cost event coins. Each is paid, credited and saved before its screen shows anything.

// The fixed wheel, and the one whose cells come from a chart.
enum class Roulette { Fixed, Chart };
constexpr int kSpinPrice = 500;
std::vector<EventPrize> RouletteCells(Roulette wheel);
std::optional<size_t> RouletteStart(Roulette wheel);  // the cell that has won

struct SpringBox {
  int Price;
  std::array<EventPrize, 4> Items;
  const EventPrize& Roll() const { return Items[RollPrize(Items)]; }
};
std::span<const SpringBox> SpringBoxes();
const EventPrize* SpringBox_Draw(size_t box);  // none where it was refused
