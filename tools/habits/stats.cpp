#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "stand/feature.h"
#include "stand/habit.h"

namespace {

// Buys all the stat levels that he can afford.
struct Stats : Habit {
  using Habit::Habit;
  double bought_at = 0;
  double longest_wait = 0;  // in seconds of play, for something to buy

  // The late prices take long to work out, so he keeps in mind that of each row's next level.
  std::map<const StatShopRow*, std::pair<int, BigInteger>> prices;

  bool AffordsALevel(const StatShopRow& row) {
    if (!row.IsOpen() || row.PossibleCount(0) == 0) return false;
    auto& [level, price] = prices[&row];
    if (std::exchange(level, row.Level() + 1) != row.Level() + 1) price = row.Cost(1);
    return game.Of<PlayerInfo>().*row.paid_in >= price;
  }
  static bool Buys(const StatShopRow& row, int multiplier) {
    const PaidAction levels = row.Buy(row.PossibleCount(multiplier));
    return levels.WouldRun() && levels.Run();
  }
  void Often() override {
    for (const StatShopRow& row : StatShop()) {
      if (!AffordsALevel(row)) continue;
      for (int multiplier = 4; multiplier >= 0; --multiplier) {
        for (int times = 0; times < 20 && Buys(row, multiplier); ++times) bought_at = player.Played();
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

const FeatureEntry kStatFeatures([] {
  Features all;
  for (const StatShopRow& row : StatShop()) {
    all.push_back({std::string(row.name), [&row] { return row.IsOpen(); }, [&row] { return row.Level(); },
                   [&row] { return row.most; }});
  }
  return all;
});

}  // namespace
