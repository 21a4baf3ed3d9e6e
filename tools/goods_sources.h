#pragma once
#include "goods/reword.h"
#include "stand/stand.h"

// Where a player's goods come from, by their worth in spinel. What he buys with other goods doesn't count, nor the
// money of the season's fair.
class GoodsSources {
 public:
  explicit GoodsSources(Stand& stand);
  void Follow();  // again after each restart

  // {"hour": {"gifts": 0.5, "quests": 0.4, …}, "day": …, "week": …}, as far as he has come.
  Json Shares() const;

 private:
  double Played() const { return stand_.clock.Seconds() - began_; }

  Stand& stand_;
  const double began_ = stand_.clock.Seconds();
  std::vector<std::map<std::string_view, double>> worth_;  // by the time until which it came in
  engine::Connection following_;
};
