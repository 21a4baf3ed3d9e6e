/*
 * Ties the levels of the player's trained stats to the slots of CalculateManager and calculates
 * attack and the soul attack cap from a level. The constructor gives each level property in a
 * table an effect that recalculates its value and writes it into the matching slot. The stat
 * formulas then read only those slots. Attack uses three formulas for three level ranges, and the
 * cap comes from a sorted table.
 */
#include "player/stats/player_stat.h"

#include "player/level_bands.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

namespace {

// Turns a slot and its level formula into a plain function without state, so that it fits the
// function pointer in Effect.
template <auto slot, auto value>
void Fill(CalculateManager& slots, int level) {
  slots.*slot = value(level);
}

struct Effect {
  engine::Property<int> PlayerStat::* level;
  void (*fill)(CalculateManager& slots, int level);
};

using C = CalculateManager;
using S = PlayerStat;
// A stat needs a row here for its level to reach its slot.
constexpr Effect kEffects[] = {
    {&S::damage_Level, Fill<&C::stat_Damage, S::Get_Damage>},
    {&S::critical_Rate_Level, Fill<&C::stat_Critical_Rate, S::Get_CriticalRate>},
    {&S::critical_Damage_Level, Fill<&C::stat_Critical_Dmg, S::Get_CriticalDamage>},
    {&S::Hp_Level, Fill<&C::stat_HP, S::Get_HP>},
    {&S::Armor_Level, Fill<&C::stat_Armor, S::Get_Armor>},
    {&S::StatDamage_Level, Fill<&C::stat_StatDamage, S::Get_StatDamage>},
    {&S::SoulDamage_Level, Fill<&C::stat_SoulDamage, S::Get_SoulDamage>},
    {&S::Final_SoulDamage_Level, Fill<&C::playerStat_Final_SoulDamage_Up, S::Get_SoulFinalDamage>},
    {&S::Final_statDamage_Up_Level, Fill<&C::playerStat_Final_Damage_Up, S::Get_FinalStatDamage_Up>},
    {&S::Final_Critical_Dmg_Up_Level, Fill<&C::playerStat_Final_Critical_Dmg_Up, S::Get_FinalCriticalDamage_Up>},
    {&S::Final_Final_HP_UP_Level, Fill<&C::playerStat_Final_HP_UP, S::Get_FinalHP_Up>},
};

// The attack bonus grows by factor * i * (i + 1) - less with the i-th ten thousand levels.
struct BonusBand {
  // The last step that the band covers, itself included. The bands must stay in rising order,
  // because AttackBonus carries its step on from one to the next.
  int last;
  int64_t factor;
  int64_t less;
};
constexpr BonusBand kAttackBonus[] = {
    {40, 6'000, 2'000},           {80, 8'000, 3'502'000},       {120, 10'000, 16'002'000},
    {160, 12'000, 45'002'000},    {200, 14'000, 95'002'000},    {240, 18'000, 175'002'000},
    {280, 22'000, 285'002'000},   {320, 26'000, 445'002'000},   {400, 30'000, 845'002'000},
    {500, 35'000, 1'245'002'000}, {600, 40'000, 2'145'002'000}, {700, 45'000, 3'145'002'000},
    {800, 50'000, 4'145'002'000}, {900, 55'000, 5'145'002'000}, {1'000, 65'000, 7'145'002'000},
};

// Step 1 adds 6,000 * 1 * 2 - 2,000 = 10,000 and step 2 adds 34,000, so two steps give 44,000.
// Zero steps give 0, and steps past the last band add nothing.
BigInteger AttackBonus(int steps) {
  int64_t sum = 0;
  int i = 1;
  for (const BonusBand& band : kAttackBonus) {
    for (; i <= std::min(steps, band.last); ++i) sum += band.factor * i * (i + 1) - band.less;
  }
  return sum;
}

// From ten million levels on.
constexpr LevelBand kAttack[] = {
    {10'000'001, 2'300, -22'957'135'000, -413'941'400'000'000, true},
    {12'000'000, 3'500, -37'357'135'000, -413'941'400'000'000, true},
    {14'000'000, 5'500, -45'357'130'000, -280'413'941'400'000'000, true},
    {16'000'000, 8'500, -25'357'130'000, -1'368'393'941'400'000'000, true},
    {18'000'000, 17'000, -55'357'130'000, -3'582'313'941'400'000'000, true},
};

// Soul attack's cap below a stat-attack level.
constexpr std::pair<int, int> kSoulCaps[] = {
    {4'000, 50'000},     {8'000, 100'000},    {11'000, 150'000},   {14'000, 200'000},   {16'000, 250'000},
    {18'000, 300'000},   {20'000, 350'000},   {22'000, 400'000},   {24'000, 450'000},   {26'000, 500'000},
    {28'000, 550'000},   {30'000, 600'000},   {32'000, 650'000},   {34'000, 700'000},   {38'000, 800'000},
    {40'000, 850'000},   {42'000, 900'000},   {44'000, 950'000},   {46'000, 1'000'000}, {48'000, 1'050'000},
    {50'000, 1'100'000}, {52'000, 1'150'000}, {54'000, 1'200'000},
};

const std::pair<int, int>* SoulCap(int stat_damage_level) {
  return std::ranges::find_if(kSoulCaps, [&](const auto& row) { return stat_damage_level < row.first; });
}

}  // namespace

PlayerStat::PlayerStat() {
  // The captured row lives in a static table, so the reference stays valid after the loop. The
  // manager is looked up whenever an effect runs.
  for (const Effect& effect : kEffects) {
    (this->*effect.level).SetEffect([&effect](const int& level) { effect.fill(Game().Of<CalculateManager>(), level); });
  }
}

BigInteger PlayerStat::Get_Damage(int level) {
  if (level < 300) {
    const float square = static_cast<float>(level) * static_cast<float>(level);
    const auto value = static_cast<float>(square * 0.0086 + level * 1.3314 + 9.66);
    // Level 100 gives 86 + 133.14 + 9.66 = 228.8, rounded to 229.
    return engine::TruncateBig(std::nearbyint(value));
  }
  if (level <= 10'000'000) {
    // Level 25,010 gives 44,000 + (154,831 - 692) + 125,100 = 323,239. Multiplying by 0.0002
    // before the second level keeps the product in double; level * level would overflow an int
    // from 46,341 on.
    return AttackBonus(level / 10'000) + (engine::Truncate<int64_t>(level * 6.1908) - 692) +
           engine::Truncate<int64_t>(level * 0.0002 * level);
  }
  return AtLevel(kAttack, level);
}

int PlayerStat::GetSoulDamageMax(int stat_damage_level) {
  // A row's level is exclusive: 3,999 still has the cap of 50,000, while 4,000 already has
  // 100,000. From 54,000 on no row matches and the cap is 20,000,000.
  const auto* cap = SoulCap(stat_damage_level);
  return cap == std::end(kSoulCaps) ? 20'000'000 : cap->second;
}

int PlayerStat::SoulDamageMaxRisesAt(int stat_damage_level) {
  const auto* cap = SoulCap(stat_damage_level);
  // The level at which the next cap begins, 8,000 for a level of 5,000, or 0 once the cap rises no
  // further.
  return cap == std::end(kSoulCaps) ? 0 : cap->first;
}
