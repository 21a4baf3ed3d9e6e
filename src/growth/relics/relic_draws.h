#pragma once
#include "goods/paid_action.h"
#include "growth/relics/relic_bonus.h"

// Spreads draws over some points, a tenth of what is left at a time and none beyond the cap. Gives back the draws that
// found no room.
int DistributeDraws(std::span<int> points, int cap, int draws);

// What a draw has brought. It is credited and saved already; the popup only shows it.
struct RelicDraw {
  struct Gain {
    const RelicRow* row;
    int points;
  };
  std::string place;  // the tier or the region
  int debris_percent = 0;
  int debris = 0;
  std::vector<Gain> gains;
};

// A number of draws at a price.
struct DrawOffer {
  enum class Kind { 유물뽑기, 확정유물뽑기, 유적지유물뽑기, 유적지공통유물뽑기 };  // named like their popups

  const char* name;
  Kind kind;
  int draws;
  Reword pays;
  int price;

  static std::span<const DrawOffer> All();

  std::vector<PaidAction::Condition> Conditions() const;
  bool IsCheap() const;
  std::optional<RelicDraw> Buy() const;
};
