#pragma once
#include "goods/paid_action.h"
#include "player/goods.h"
#include "player/stats/player_stat.h"

// One row of the stat shop: which level it sells, for what, and when it opens.
struct StatShopRow {
  std::string_view name;
  engine::Property<int> PlayerStat::* level;
  int most;          // its highest level; soul attack has less until stat attack has grown
  bool great_steps;  // up to 10,000 levels at once instead of 200
  engine::Property<BigInteger> PlayerGoods::* paid_in;
  BigInteger (*price)(int count, int first);
  std::string (*value)(int level, int more);  // what a level gives, and what it would with so many more
  // The row is locked until this level is above the number.
  engine::Property<int> PlayerStat::* opened_by = nullptr;
  int opened_above = 0;

  int Level() const;
  int MaxCount() const;
  // At that, the stat-attack level that allows more; 0 where nothing does.
  int RisesAt() const;
  bool IsOpen() const;
  // How many levels one purchase buys with the selected multiplier, from 0 to 4.
  int PossibleCount(int multiplier) const;
  Reword PaidIn() const;
  BigInteger Cost(int count) const;
  PaidAction Buy(int count) const;
};

// The eleven rows in the order of the shop.
std::span<const StatShopRow> StatShop();
