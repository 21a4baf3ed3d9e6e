#include "player/stats/calculate_manager.h"

#include "growth/abilities/ability_state.h"
#include "guild/guild_state.h"
#include "player/stats/stat_slot.h"

namespace {

const RecordOf<CalculateManager> kRecord;

using C = CalculateManager;

// By Ablity_type, from 1.
const std::array<StatSlot, 35> kAbilitySlots = {
    &C::ability_Stat_Damage,
    &C::ability_Final_Damage,
    &C::ability_Critlcal_Damage,
    &C::ability_Final_Critlcal_Damage,
    &C::ability_Common_Damage,
    &C::ability_Monster_ArmorDown,
    &C::ability_Stat_HP,
    &C::ability_Final_HP,
    &C::ability_Armor,
    &C::ability_MagicArmor,
    &C::ability_Evasion,
    &C::ability_Gold,
    &C::ability_Exp,
    &C::ability_BonusAttack_Damage,
    &C::ability_Magic_BonusAttack_Damage,
    &C::ability_Coverstone,
    &C::ability_Pouder,
    &C::ability_SwordPaper,
    &C::ability_Coverstone_Two,
    &C::ability_Spinel,
    &C::ability_Stat_Damage_UP,
    &C::ability_Weapon_Damage_UP,
    &C::ability_Weapon_Critical_Damage_UP,
    &C::ability_Final_Damage_UP,
    &C::ability_Final_Critlcal_Damage_UP,
    &C::ability_Stage_Damage,
    &C::ability_GoldDungeon_Damage,
    &C::ability_Stat_HP_UP,
    &C::ability_Final_HP_UP,
    &C::ability_PhysicalDamage_Up,
    &C::ability_Magic_BonusAttack_Damage_Up,
    &C::ability_Adventurer_Final_Damage,
    &C::ability_SoulStone_Add_3,
    &C::ability_SoulStone_Add_4,
    &C::ability_Mine_Damage,
};

// By Guild_Add_Buff, from 1. Some kinds share a slot.
const std::array<StatSlot, 16> kGuildSlots = {
    &C::guild_Gold,         &C::guild_Gold,       &C::guild_Final_Gold,  &C::guild_exp,
    &C::guild_Final_exp,    &C::guild_Sninel_1,   &C::guild_Sninel_2,    &C::guild_Coverstone_2,
    &C::guild_Coverstone_3, &C::guild_SwordPaper, &C::guild_Soulstone_3, &C::guild_Soulstone_4,
    &C::guild_powder,       &C::guild_Crystal,    &C::guild_exp,         &C::guild_Final_exp,
};

// The slots of the eight novelties: what their injection gives, and what their level gives.
constexpr std::array<std::pair<float C::*, float C::*>, 8> kNovelties = {{
    {&C::_신물주입_1_능력치공격력, &C::_신물단계_1_향상된능력치공격력},
    {&C::_신물주입_2_최종공격력, &C::_신물단계_2_향상된최종공격력},
    {&C::_신물주입_3_각성된능력치공격력, &C::_신물단계_3_초월된능력치공격력},
    {&C::_신물주입_4_각성된최종공격력, &C::_신물단계_4_초월된최종공격력},
    {&C::_신물주입_5_최종치명타피해량, &C::_신물단계_5_향상된치명타피해량},
    {&C::_신물주입_6_각성된치명타피해량, &C::_신물단계_6_초월된치명타피해량},
    {&C::_신물주입_7_전직공격력퍼센트, &C::_신물단계_7_최종전직공격력},
    {&C::_신물주입_8_능력치HP, &C::_신물단계_8_향상된능력치HP},
}};

}  // namespace

void CalculateManager::Ablities_Setting(Ablity_type ablity_Type, double value) {
  const auto index = static_cast<size_t>(ablity_Type) - 1;
  if (index < kAbilitySlots.size()) SetSlot(*this, kAbilitySlots[index], value);
}

void CalculateManager::Guild_Add_Buff_Setting(std::span<const Add_Buff_srt> buffs) {
  for (const StatSlot& slot : kGuildSlots) {
    float total = 0;
    for (const Add_Buff_srt& buff : buffs) {
      const auto index = static_cast<size_t>(buff.guild_Add_Buff) - 1;
      if (index < kGuildSlots.size() && kGuildSlots[index] == slot) total += buff.vlaue;
    }
    SetSlot(*this, slot, total);
  }
}

void CalculateManager::신물주입_Calc(int novelty, float value) { this->*kNovelties.at(novelty - 1).first = value; }
void CalculateManager::신물단계_Calc(int novelty, float value) { this->*kNovelties.at(novelty - 1).second = value; }

int CalculateManager::크리스탈세공_총데미지_Calc(int level) {
  constexpr int kPercents[] = {0,   25,  50,  75,  100, 130,  160,  190,  220,  250,  300,  350,  400,  450,  500,
                               580, 660, 740, 820, 900, 1200, 1500, 1800, 2500, 3200, 4700, 6300, 9000, 13000};
  return kPercents[std::clamp<int>(level, 0, std::size(kPercents) - 1)];
}

int CalculateManager::크리스탈세공_초월된능력치공격력_Calc(int level) {
  return level * (level <= 50 ? 7 : level <= 100 ? 10 : 15);
}

int CalculateManager::비급각성_점수확장시_모험가보스공격력_Calc(int awakeningAddScore) {
  return awakeningAddScore < 40 ? awakeningAddScore * 10 : awakeningAddScore * 100 - 3600;
}
