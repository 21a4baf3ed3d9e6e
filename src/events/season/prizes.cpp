#include "events/season/prizes.h"

#include "engine/base/random.h"
#include "goods/goods_lists.h"
#include "shell/texts_of.h"

static std::vector<double> Weights(std::span<const EventPrize> prizes) {
  std::vector<double> weights;
  for (const EventPrize& prize : prizes) weights.push_back(prize.percent);
  if (!weights.empty()) weights.back() += std::max(0.0, 100 - std::reduce(weights.begin(), weights.end()));
  return weights;
}

size_t RollPrize(std::span<const EventPrize> prizes) {
  return engine::Chance("event prizes").PickWeighted(Weights(prizes));
}

Rarity RarityOfChance(double percent) {
  using enum Rarity;
  return percent < 0.5 ? Mythic : percent < 1.2 ? Legend : percent < 2.5 ? Epic : percent < 4.5 ? Rare : Common;
}

std::vector<Odds> OddsOfPrizes(std::span<const EventPrize> prizes) {
  const std::vector<double> weights = Weights(prizes);
  std::vector<Odds> odds;
  int blanks = 0;
  for (size_t i = 0; i < prizes.size(); ++i) {
    if (prizes[i].goods.Count < 1) {
      odds.push_back({"💨", TextsOf{LocalTableType::룰렛뽑기}("꽝", ++blanks), weights[i]});
    } else {
      odds.push_back(OddsOf(prizes[i].goods, weights[i]));
      odds.back().rarity = RarityOfChance(weights[i]);
    }
  }
  return odds;
}
