#pragma once
#include "goods/paid_action.h"
#include "growth/relics/relic_bonus.h"
#include "growth/smeltery/smeltery_state.h"
#include "server/tables/table_name.h"

// One of the four tiers of bottles with sealed souls. A bottle is filled for spinel, then unsealed for debris: by five
// tries of luck, and a last purchase of what they have left.
struct BottleShelf {
  using Item = SmelteryState::Soulbowl_Item;
  static constexpr int kTries = 5;
  static constexpr int kBestTry = 20;  // percent

  struct Bottle {
    RelicBonus bonus;
    int spinel;   // for a percent
    double each;  // percent
    double full;  // once it is unsealed

    RelicBonus::Value Value(const Item& item) const;
  };
  // Keys of its table of texts.
  struct Notices {
    const char *infused, *full, *not_full, *unsealed_already, *unsealed;
  };

  const char* name;  // of its popup and its table of texts
  const char* log;
  std::array<Item, 15> SmelteryState::* state;
  TableName table;
  std::span<const Bottle, 15> bottles;
  int try_price, price_per_missing;  // in debris
  Notices notices;

  static const std::array<BottleShelf, 4> kAll;

  Item& State(size_t index) const;
  void FillSlots() const;

  PaidAction Inject(size_t index, int percent) const;
  _Reword_Item UnsealPrice(size_t index, bool with_stone = false) const;
  PaidAction Unseal(size_t index, bool with_stone = false) const;
};
