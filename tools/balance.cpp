#include "battle/player_animation.h"
#include "battle/stage.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "engine/world.h"
#include "player/calculate_manager.h"
#include "player/player_info.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"
#include "server/data_manager.h"
#include "server/tables/table.h"
#include "workbench.h"

using namespace engine;

namespace {

constexpr int kPoints[]{1, 5, 20, 50, 100, 200, 300, 500, 700, 800, 900, 1000, 1200, 2400, 4200, 4400, 6000, 8400};
constexpr double kKillsPerMinute = 34;
constexpr int kRolls = 200;  // from which the mean of an attack follows

double Power(const BigInteger& value) {
  const std::string digits = value.str();
  return std::log10(std::stod("0." + digits.substr(0, 15))) + static_cast<double>(digits.size());
}

BigInteger MeanAttack(PlayerAnimation& hero) {
  const CalculateManager& stats = *GameManager::instance->calculateManager;
  BigInteger sum = 0;
  for (int i = 0; i < kRolls; ++i) {
    Hits hits;
    hero.SumDamage_Add(hits, stats.sword_Damage_Percent);
    for (const Dmage_info& hit : hits) sum += hit.Damage;
  }
  return sum * std::max(stats.sword_Damage_Count, 1) / kRolls;
}

}  // namespace

int Balance(const Arguments& arguments) {
  const DataFolder folder(arguments);
  Clock clock{ServerTime(2026, 3, 2, 12).ToUtc()};
  GameManager game;
  DataManager data;
  World world(clock);
  Chance().Seed(1);
  LoadChartsDirectly();
  for (const auto& [id, table] : Table::All()) table->Create();
  data.Is_Complete = true;
  game.Start();
  world.LoadScene("MainScene");
  world.Frame();
  PlayerAnimation& hero = *world.Find<PlayerAnimation>();

  Stage& stage = *game.stage;
  PlayerInfo& player = *game.playerInfo;
  std::vector<double> powers;
  for (int s = 1; s <= stage.MaxStage; ++s) {
    // What the monsters of this stage pay in its time, and the boss before it.
    const Stage_MonsterInfo& monster = stage.monsters.at(s - 1);
    const double kills = kKillsPerMinute * curves::Minutes(s) + 10;
    const BigInteger paid = monster.Gold * static_cast<int64_t>(std::ceil(kills));
    (monster.Gold_Type == Monster_Gold_Type::골드 ? player.gold : player.platinum) += paid;
    player.exp += static_cast<uint64_t>(static_cast<double>(monster.Exp) * kills);
    BuyStats();
    // Who begins shouldn't have to wait, so the first stages are easier; and no boss is weaker than the one before.
    const double eased = 0.45 / (1 + s / 10.0);
    const BigInteger health = std::max<BigInteger>(MeanAttack(hero), 1) * static_cast<int>(curves::kHitsOfBoss);
    powers.push_back(std::max(Power(health) - eased, powers.empty() ? 0 : powers.back()));
    if (arguments.Has("lines")) {
      std::cout << Format("stage {0}: 10^{1:0.00}, level {2}\n", s, powers.back(), player.swordsmanship_Level);
    }
  }
  std::cout << "constexpr Point kBossHealth[] = {";
  for (const int point : kPoints) {
    std::cout << Format("{{{0}, {1:0.##}}, ", point, powers.at(std::min<size_t>(point, powers.size()) - 1));
  }
  std::cout << "};\n";
  return 0;
}
