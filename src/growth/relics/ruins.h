#pragma once
#include "growth/relics/openings.h"
#include "growth/relics/relic_bonus.h"
#include "growth/relics/relics.h"

// The new or the corroded ruins: sixteen finds that are opened for debris and raised for spinel or shining stones.
struct RuinSite {
  struct Find {
    RelicRow row;
    int spinel;  // for a level
  };

  const char* name;  // of its popup, its log and its table of texts
  Relics::Ruins Relics::* state;
  TableName table;
  std::span<const Find, 16> finds;
  int (*cap)(size_t index);
  OpeningPrices prices;
  int stones, stone_levels;  // so many shining stones buy so many levels
  const char *chosen_log, *stone_log;
  const char *opened_notice, *no_room_notice;

  static const std::array<RuinSite, 2> kAll;

  Relics::Ruins& State() const;
  Openings Places() const;

  // The levels of one visit are noted in `visit`, and logged together by `Leave`.
  PaidAction LevelUp(size_t index, Json& visit) const;
  void Leave(const Json& visit) const;
  // The finds on which the levels fell; none where it was refused.
  std::vector<size_t> ShiningStoneBuy() const;
  PaidAction StoneOffer() const;  // whether they can be had, and their price
};
