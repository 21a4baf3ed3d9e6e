#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "stand/habit.h"

namespace {

// Buys all the stat levels that he can afford.
struct Stats : Habit {
  using Habit::Habit;
  double bought_at = 0;
  double longest_wait = 0;  // in seconds of play, for something to buy

  bool AffordsALevel(const StatShopRow& row) const {
    return row.IsOpen() && row.PossibleCount(0) > 0 && *game.playerInfo.*row.paid_in >= row.Cost(1);
  }
  void Often() override {
    for (const StatShopRow& row : StatShop()) {
      if (!AffordsALevel(row)) continue;
      for (int multiplier = 4; multiplier >= 0; --multiplier) {
        for (int times = 0; times < 20 && row.Buy(row.PossibleCount(multiplier)); ++times) bought_at = player.Played();
      }
    }
    longest_wait = std::max(longest_wait, player.Played() - std::max(bought_at, player.VisitBegan()));
  }
  void Report(Json& line) const override {
    for (const StatShopRow& row : StatShop()) line["stat_levels"].push_back(row.Level());
    line["longest_wait"] = std::lround(longest_wait);
  }
};

const HabitEntry kStats(HabitTurn::SpendTheRest, MakeHabit<Stats>);

}  // namespace
