/*
 * Registers the tables for the player's currencies, swords, job and passives, for his stat levels
 * and for his potential. Most columns are plain members, and the functions at the top handle those
 * that once had another form or need more than one member. PlayerInfo names no columns to read
 * first, so they are read as described, and DefaultSword relies on that. AfterPlayerInfo runs
 * last, with the whole record filled, and works out the refund and the time away.
 */
#include "player/player_info.h"
#include "player/potential.h"
#include "player/stats/player_stat.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

// Players from before there was a selection get the basic form of what they had learned.
Swordsmanship DefaultSword() {
  // Uses the sword that New_SwordType has just put into the record, so that column has to stay
  // before Property in the description.
  const int learned = std::to_underlying(*GameManager::instance->playerInfo->Current_Swordsmanship);
  // Values up to 35 stay as they are. Higher ones wrap round and skip 0: 36 gives 0 + 1 = 1, and
  // 40 gives 4 + 1 = 5.
  return static_cast<Swordsmanship>(learned % 36 + (learned > 35 ? 1 : 0));
}

// A list; once it was the JSON text of an object with 25 numbered members.
void ReadCollections(PlayerInfo& player, const Json& json) {
  // Anything but an object goes to the ordinary list reading, which also refuses what is no list.
  const Json stored = ParseText(json);
  if (!stored.is_object()) return FromJson(stored, player.Collections_Index);
  // The old names count from 1, so Collections_Index_1 fills place 0 and Collections_Index_25
  // place 24. A missing member gives 0.
  for (int i = 0; i < 25; ++i) {
    const auto member = stored.find("Collections_Index_" + std::to_string(i + 1));
    player.Collections_Index[i] = member == stored.end() ? 0 : ReadWhole<int>(*member);
  }
}

// Also called for Table::Bytes, which compares rows, so it must not change the player.
Json WritePassives(PlayerInfo& player) {
  Json list = Json::array();
  for (int i = 0; i < PlayerInfo::kPassives; ++i) list.push_back(player.Passive(i).Get());
  return list;
}

// Load_Passive_Count has already run without a list by then, as the column's absent value, so it
// has to bear being called twice in a row.
void ReadPassives(PlayerInfo& player, const Json& json) {
  std::vector<int> stored;
  FromJson(json, stored);
  player.Load_Passive_Count(stored);
}

// Runs only after a row was read, so a new player gets no refund. The Repayment column writes true
// and ignores what it reads: its mere presence in a row is the marker.
void AfterPlayerInfo(PlayerInfo& player, const Json& row) {
  // A row without it is older than the refund of the passives, which it gets once.
  if (!row.contains("Repayment")) player.Get_Passive_Point();
  // The refund comes before this return, so it doesn't depend on the DataManager.
  if (!DataManager::instance) return;
  // The minutes away are those since the row was last written.
  const auto updated = row.find("updatedAt");
  const auto time = updated == row.end() ? std::nullopt : engine::ServerTime::Parse(TextOf(*updated));
  // The difference is in seconds: 5400 become 90 minutes. A missing or unreadable updatedAt counts
  // as no time away.
  DataManager::instance->OfflineTime = time ? (DataManager::Now() - *time) / 60 : 0;
}

const TableOf<PlayerInfo> kPlayerInfo(TableList::PlayerInfo, &Records::playerInfo, [](auto& table) {
  // Currencies and counts without a start value begin cleared, while swordsmanship_Level begins at
  // 1. The names are those in stored rows, so a renamed column would be read as missing and lose
  // its value.
  table.Column("gold", &PlayerInfo::gold)
      .Column("platinum", &PlayerInfo::platinum)
      .Column("spinel", &PlayerInfo::spinel)
      .Column("coverStone", &PlayerInfo::coverStone)
      .Column("soulStone", &PlayerInfo::SoulStone)
      .Column("swordPaper", &PlayerInfo::SwordPaper)
      .Column("abilityStone", &PlayerInfo::AbilityStone)
      .Column("soliderMark", &PlayerInfo::SoliderMark)
      .Column("accelerant", &PlayerInfo::Accelerant)
      .Column("mysteryegg", &PlayerInfo::MysteriousEgg)
      .Column("mineCrystal", &PlayerInfo::Mine_Crystal)
      .Column("swordsmanship_Level", &PlayerInfo::swordsmanship_Level, 1)
      .Column("New_SwordType", &PlayerInfo::Current_Swordsmanship, Swordsmanship::기본공격)
      .Column("Strong_Sword", &PlayerInfo::Strong_Sword)
      .Column("Fast_Sword", &PlayerInfo::Fast_Sword)
      .Column("Defence_Sword", &PlayerInfo::Defense_Sword)
      .Column("Basic_Damage_Sword", &PlayerInfo::Basic_Sword_Damage)
      .Column("Basic_Speed_Sword", &PlayerInfo::Basic_Sword_Speed)
      .Column("Fast_Sword_Damage", &PlayerInfo::Fast_Sword_Damage)
      .Column("Job", &PlayerInfo::Current_Job, ChangeJob::방랑자)
      .Column("JobPoint", &PlayerInfo::Job_Point)
      .Column("JobSkillInit", &PlayerInfo::Job_Init_Ticket)
      .Column("JobDamage", &PlayerInfo::Job_Damage)
      .template Column<NumberText>("Exp", &PlayerInfo::exp)
      .Custom(
          "Collect", [](auto& player) { return ToJson(player.Collections_Index); }, ReadCollections,
          [](auto& player) { player.Collections_Index = {}; })
      .Custom("Passive", WritePassives, ReadPassives, [](auto& player) { player.Load_Passive_Count(); })
      .Custom(
          "Repayment", [](auto&) { return true; }, [](auto&, const Json&) {}, [](auto&) {})
      .Object("Property",
              [](auto& property) {
                // Select_Sword calls DefaultSword on every read, and a stored choice then replaces
                // the result.
                property.Column("Select_Sword", &PlayerInfo::SelectSword, DefaultSword)
                    .Column("Fire", &PlayerInfo::FireExp)
                    .Column("Water", &PlayerInfo::WaterExp)
                    .Column("Earth", &PlayerInfo::EarthExp)
                    .Column("Wind", &PlayerInfo::WindExp);
              })
      .Column("Ether", &PlayerInfo::Ether)
      .AfterRead(AfterPlayerInfo);
});

// The parameter has its full type here instead of auto, which is why Column<Index> needs no
// template keyword.
const TableOf<PlayerStat> kPlayerStat(TableList::PlayerStat, &Records::playerStat, [](TableOf<PlayerStat>& table) {
  table.Column<Index>("damage", &PlayerStat::damage_Level)
      .Column<Index>("critical_Rate", &PlayerStat::critical_Rate_Level)
      .Column<Index>("critical_Damage", &PlayerStat::critical_Damage_Level)
      .Column<Index>("Hp", &PlayerStat::Hp_Level)
      .Column<Index>("Armor", &PlayerStat::Armor_Level)
      .Column<Index>("StatDamage", &PlayerStat::StatDamage_Level)
      .Column<Index>("SoulDamage", &PlayerStat::SoulDamage_Level)
      .Column<Index>("FinalSoulDamage", &PlayerStat::Final_SoulDamage_Level)
      .Column<Index>("FinalStatDamageUp", &PlayerStat::Final_statDamage_Up_Level)
      .Column<Index>("FinalCriDamageUp", &PlayerStat::Final_Critical_Dmg_Up_Level)
      .Column<Index>("FinalHPUp", &PlayerStat::Final_Final_HP_UP_Level);
});

const TableOf<Potential> kPotential(TableList::Potential, &Records::potential, [](auto& table) {
  table.Column("AwakeningLevel", &Potential::잠재능력각성단계)
      .Column("StatReinforceLevels", &Potential::잠재능력_강화단계들);
});

}  // namespace
