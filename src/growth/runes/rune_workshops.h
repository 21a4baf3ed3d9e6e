#pragma once
#include "growth/relics/openings.h"
#include "growth/relics/relic_bonus.h"
#include "growth/runes/rune_state.h"

// One of the four rune workshops. Its pieces are opened for debris and raised for spinel; four of them at their highest
// level can be made a complete item, which raises what they give.
struct RuneWorkshop {
  static constexpr size_t kPiecesOfItem = 4;
  static constexpr int kCompletePercent = 30;

  struct Piece {
    RelicBonus bonus;
    int each;                 // level
    bool fractional = false;  // the others drop the fraction of a complete item's share

    RelicBonus::Value Value(int level, bool complete) const;
  };

  const char* name;  // of its popup, its log and its table of texts
  RuneState::Workshop RuneState::* state;
  std::span<const Piece, 16> pieces;
  int max_level;
  OpeningPrices prices;
  int level_spinel;
  int item_stones, item_spinel;  // either completes an item

  static const std::array<RuneWorkshop, 4> kAll;

  RuneState::Workshop& State() const;
  Openings Places() const;
  int PiecesAtMax(size_t item) const;

  PaidAction LevelUp(size_t piece) const;
  _Reword_Item ItemPrice(bool with_stones) const;
  PaidAction Complete(size_t item, bool with_stones) const;
};
