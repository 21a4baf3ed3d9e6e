#include "player/player_stat.h"
#include "server/tables/table.h"

namespace {

const TableOf<PlayerStat> kPlayerStat(TableList::PlayerStat, &Records::playerStat, [](auto& table) {
  table.Column("damage", &PlayerStat::damage_Level, 0)
      .Column("critical_Rate", &PlayerStat::critical_Rate_Level, 0)
      .Column("critical_Damage", &PlayerStat::critical_Damage_Level, 0)
      .Column("Hp", &PlayerStat::Hp_Level, 0)
      .Column("Armor", &PlayerStat::Armor_Level, 0)
      .Column("StatDamage", &PlayerStat::StatDamage_Level, 0)
      .Column("SoulDamage", &PlayerStat::SoulDamage_Level, 0)
      .Column("FinalSoulDamage", &PlayerStat::Final_SoulDamage_Level, 0)
      .Column("FinalStatDamageUp", &PlayerStat::Final_statDamage_Up_Level, 0)
      .Column("FinalCriDamageUp", &PlayerStat::Final_Critical_Dmg_Up_Level, 0)
      .Column("FinalHPUp", &PlayerStat::Final_Final_HP_UP_Level, 0);
});

}  // namespace
