#include <gtest/gtest.h>

#include "player/stats/calculate_manager.h"
#include "player/stats/player_stat.h"
#include "player/stats/stat_prices.h"
#include "shell/game_manager.h"

namespace {

using engine::Exact;

TEST(StatLevels, AttackJoinsItsThreeRegimes) {
  const std::pair<int, std::string_view> rows[] = {
      {0, "10"},
      {1, "11"},
      {100, "229"},
      {299, "1177"},
      {300, "1183"},
      {10'000, "91216"},
      {1'000'000, "2779830108"},
      {10'000'000, "14689435667308"},
      {10'000'001, "14731642867300"},
      {12'000'000, "55300438600000000"},
      {20'000'000, "2110543458600000000"},
  };
  for (const auto& [level, value] : rows) EXPECT_EQ(PlayerStat::Get_Damage(level), Exact(value)) << level;
}

TEST(StatLevels, SoulAttackIsExactInEveryBand) {
  const std::pair<int, std::string_view> rows[] = {
      {-5, "0"},
      {0, "0"},
      {1, "2E12"},
      {50'000, "1E17"},
      {999'999, "104856451424000000000000"},
      {1'000'000, "1.04859907152E23"},
      {4'099'999, "5.77452559945103E26"},
      {4'100'000, "5.774539972325025391E26"},
      {14'999'999, "72870510066544660000000000000000000000"},
      {15'000'000, "70775470245766698354600000000000000000"},  // it does fall here
  };
  for (const auto& [level, value] : rows) EXPECT_EQ(PlayerStat::Get_SoulDamage(level), Exact(value)) << level;
}

TEST(StatLevels, StatAttackRaisesTheCapOfSoulAttack) {
  const std::pair<int, int> rows[] = {{-1, 50'000},      {0, 50'000},       {3'999, 50'000},     {4'000, 100'000},
                                      {33'999, 700'000}, {34'000, 800'000}, {53'999, 1'200'000}, {54'000, 20'000'000}};
  for (const auto& [level, cap] : rows) EXPECT_EQ(PlayerStat::GetSoulDamageMax(level), cap) << level;
  EXPECT_EQ(PlayerStat::SoulDamageMaxRisesAt(3'999), 4'000);
  EXPECT_EQ(PlayerStat::SoulDamageMaxRisesAt(54'000), 0);
}

TEST(StatLevels, Prices) {
  using namespace stat_prices;
  const BigInteger last_soul = Exact("1E108") * 3 * engine::Power(57, 1'261) / engine::Power(50, 1'261);
  const struct {
    BigInteger (*price)(int count, int first);
    int count, first;
    BigInteger value;
  } rows[] = {
      {Attack, 1, 1, 26},
      {Attack, 5, 40, 13'340},
      {Attack, 0, 40, 0},
      {Attack, 50, 4'991, Attack(9, 4'000) + Attack(41, 5'000)},  // a band's levels cost what its first ones do
      {Attack, 1, 20'000'000, 0},
      {Health, 1, 1, 44},
      {Health, 1, 1'000'000, 0},
      {CriticalRate, 1, 1, 100},
      {CriticalRate, 1, 220, 220 * 150'000 + BigInteger(250'000) * 220 * 220 - 10'158'890'000},
      {CriticalDamage, 1, 1, 30},
      {Armor, 1, 1, 700'440'000'000'000},
      {StatAttack, 1, 500, (Exact("9.0859116580202262021E33") * 250'500 + Exact("3.85045409451084E48")) * 2},
      {Platinum, 1, 99, 300'000},
      {Platinum, 2, 99, 604'800},
      {Platinum, 1, 1'000, 351'607},
      {Platinum, 1, 10'000, 1'467'209},
      {Platinum, 1, 100'000, 2'348'708'949'503},
      {SoulAttack, 200, 800'000, 2'000},
      {SoulAttack, 200, 800'001, 3'000},
      {SoulAttack, 1, 2'300'000, 45},
      {SoulAttack, 1, 2'300'001, 50},
      {FinalSoulAttack, 3, 126'000, last_soul},
      {FinalSoulAttack, 3, 129'000, last_soul},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(row.price(row.count, row.first), row.value) << "row " << &row - rows << " from " << row.first;
  }
}

TEST(StatLevels, FillTheirSlots) {
  GameManager game;
  const auto levels = {&PlayerStat::damage_Level,
                       &PlayerStat::critical_Rate_Level,
                       &PlayerStat::critical_Damage_Level,
                       &PlayerStat::Hp_Level,
                       &PlayerStat::Armor_Level,
                       &PlayerStat::StatDamage_Level,
                       &PlayerStat::SoulDamage_Level,
                       &PlayerStat::Final_SoulDamage_Level,
                       &PlayerStat::Final_statDamage_Up_Level,
                       &PlayerStat::Final_Critical_Dmg_Up_Level,
                       &PlayerStat::Final_Final_HP_UP_Level};
  for (const auto level : levels) game.Of<PlayerStat>().*level = 100;
  const CalculateManager& slots = game.Of<CalculateManager>();
  EXPECT_EQ(slots.stat_Damage, 229);
  EXPECT_EQ(slots.stat_Critical_Rate, 25.0f);
  EXPECT_EQ(slots.stat_Critical_Dmg, 100);
  EXPECT_EQ(slots.stat_HP, 3'100);
  EXPECT_EQ(slots.stat_Armor, double{100 * 0.01f});
  EXPECT_EQ(slots.stat_StatDamage, 100 * 0.01f);
  EXPECT_EQ(slots.stat_SoulDamage, Exact("2E14"));
  EXPECT_EQ(slots.playerStat_Final_SoulDamage_Up, 100 * 0.01f);
  EXPECT_EQ(slots.playerStat_Final_Damage_Up, 100 * 0.03f);
  EXPECT_EQ(slots.playerStat_Final_Critical_Dmg_Up, 100 * 0.04f);
  EXPECT_EQ(slots.playerStat_Final_HP_UP, 100 * 0.0015f);
}

}  // namespace
