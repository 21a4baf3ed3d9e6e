#pragma once
#include "goods/paid_action.h"

// In relic debris. A random opening begins cheap, and gets dearer with every place that is open.
struct OpeningPrices {
  int first, step, chosen;
};

// The places of a ruin, a smeltery or a rune workshop, which have to be opened before they grow.
struct Openings {
  std::span<bool> open;
  OpeningPrices prices;
  std::function<PaidAction::Log(size_t index, bool random)> log;

  std::vector<size_t> Closed() const;
  int Opened() const { return static_cast<int>(std::ranges::count(open, true)); }
  int RandomPrice() const { return prices.first + prices.step * Opened(); }

  PaidAction Open(size_t index, bool random = false) const;  // `random`: it was drawn, so at that price
  std::optional<size_t> OpenRandom() const;                  // the place that was won
};
