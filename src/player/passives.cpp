#include "player/passives.h"

#include "engine/base/numbers.h"
#include "player/stats/stat_slot.h"
#include "shell/game_manager.h"

namespace {

struct Row {
  engine::Property<int> PlayerPassives::* level;
  std::optional<StatSlot> slot;
  float each = 0;
};

constexpr Row kRows[] = {
    {&PlayerPassives::Passive_Current_point},
    {&PlayerPassives::Passive_exp_Level, &CalculateManager::passive_Bonus_Exp, 0.5f},
    {&PlayerPassives::Passive_Gold_Level, &CalculateManager::passive_Bonus_Gold, 0.5f},
    {&PlayerPassives::Passive_Damage_Level},  // see passive_DamageCal
    {&PlayerPassives::Passive_CriticalDamage_Level, &CalculateManager::sword_Critical_Dmg, 2},
    {&PlayerPassives::Passive_Upgarde_exp_Level, &CalculateManager::passive_Upgrade_Bonus_Exp, 0.4f},
    {&PlayerPassives::Passive_Upgarde_gold_Level, &CalculateManager::passive_Upgrade_Bonus_Gold, 0.4f},
    {&PlayerPassives::Passive_Spinel_Level, &CalculateManager::passive_Bonus_Spinel, 0.025f},
    {&PlayerPassives::Passive_StatDamage_Level, &CalculateManager::passive_Stat_Damage, 0.04f},
    {&PlayerPassives::Passive_FinalDamage_Level, &CalculateManager::passive_Final_Damage, 0.006f},
    {&PlayerPassives::Passive_FinalCriticalDamage_Level, &CalculateManager::passive_Final_Critical_Dmg, 0.004f},
    {&PlayerPassives::Passive_StatHP_Level, &CalculateManager::passive_StatHP, 0.05f},
    {&PlayerPassives::Passive_FinalHP_Level, &CalculateManager::passive_FinalHP, 0.02f},
    {&PlayerPassives::Passive_StatDamage_Up_Level, &CalculateManager::passive_Stat_Damage_Up, 0.01f},
    {&PlayerPassives::Passive_FinalDamage_Up_Level, &CalculateManager::passive_Final_Damage_Up, 0.005f},
    {&PlayerPassives::Passive_FinalCriticalDamage_Up_Level, &CalculateManager::passive_Final_Critical_Dmg_Up, 0.005f},
    {&PlayerPassives::Passive_FinalHp_Up_Level, &CalculateManager::passive_FinalHP_Up, 0.01f},
    {&PlayerPassives::Passive_3_awakened_StatDamage_Level, &CalculateManager::passive_awakened_Stat_Damage, 0.008f},
    {&PlayerPassives::Passive_3_Current_CriticalDamage_Level, &CalculateManager::passive_Current_Critical_Dmg, 0.0035f},
    {&PlayerPassives::Passive_3_MinMaxDamage_Level, &CalculateManager::passive_MinMax_Dmg, 0.2f},
    {&PlayerPassives::Passive_3_StatHp_UP_Level, &CalculateManager::passive_StatHP_Up, 0.02f},
    {&PlayerPassives::Passive_4_각성된무기공격력, &CalculateManager::_Passive_4_각성된무기공격력, 0.1f},
    {&PlayerPassives::Passive_4_각성된치명타피해량, &CalculateManager::_Passive_4_각성된치명타피해량, 0.2f},
    {&PlayerPassives::Passive_4_최종최소최대데미지, &CalculateManager::_Passive_4_최종최소최대데미지, 0.8f},
    {&PlayerPassives::Passive_4_향상된최종HP, &CalculateManager::_Passive_4_향상된최종HP, 0.15f},
};
static_assert(std::size(kRows) == PlayerPassives::kPassives);

}  // namespace

PlayerPassives::PlayerPassives() {
  for (const Row& row : kRows) {
    if (row.slot) (this->*row.level).SetEffect([&row](const int& level) { FillSlot(*row.slot, level, row.each); });
  }
  Passive_Damage_Level.SetEffect(
      [](const int& level) { Game().Of<CalculateManager>().sword_Damage = passive_DamageCal(level); });
}

engine::Property<int>& PlayerPassives::Passive(size_t position) {
  if (position >= std::size(kRows)) throw std::out_of_range("no such passive");
  return this->*kRows[position].level;
}

float PlayerPassives::PassiveValue(size_t position, int level) {
  if (position >= std::size(kRows)) throw std::out_of_range("no such passive");
  return static_cast<float>(level) * kRows[position].each;
}

BigInteger PlayerPassives::passive_DamageCal(int level) {
  const BigInteger hundreds = level / 100;
  return BigInteger(level) * 40 + hundreds * hundreds * 5'000 + hundreds * 12'000;
}

void PlayerPassives::Load_Passive_Count() {
  for (int i = 0; i < kPassives; ++i) Passive(i) = 0;
}

void PlayerPassives::Load_Passive_Count(std::span<const int> stored) {
  for (size_t i = 0; i < std::min<size_t>(stored.size(), kPassives); ++i) Passive(i) = stored[i];
}

void PlayerPassives::Init() {
  int points = 0;
  for (int i = 0; i < kPassives; ++i) points = engine::AddClamped(points, Passive(i));
  Load_Passive_Count();
  Passive_Current_point = points;
  Info_Passive_PassiveList();
}
