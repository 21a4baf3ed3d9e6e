/*
 * Registers the tables for the mine, the crystal pave, the spirit forest, the forgotten sanctuary
 * and the guild battle, most of them plain pairs of a column name and a member. The first three
 * fill the same Contents record from separate rows. What a row lacks is cleared unless a column
 * names another start value. Start times are given as functions, because these constants are
 * constructed before the game runs and the time has to be asked for when a record is filled.
 */
#include "growth/arcana/artifact.h"
#include "guild/guild_battle.h"
#include "modes/dungeons/forgotten_sanctuary.h"
#include "modes/mine/crystal_pave.h"
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

const TableOf<Contents> kMineRenewal(TableList::MineRenewal, &Records::contents, [](auto& table) {
  table.Column("Count", &Contents::Mine_Crystal_Count_List)
      .template Column<OxList>("Complete", &Contents::Mine_Crystal_Complete_List)
      .Column("Floor", &Contents::Mine_Floor);
});

const TableOf<Contents> kMineDevelop(TableList::MineDevelop, &Records::contents, [](auto& table) {
  // No reader is given for the Mine row, so Table::Create passes it through this table's own Read.
  // It therefore has to use the same column names, and it goes through the range check below as
  // well.
  table.TakesOver(TableList::Mine)
      .Column("Processed_crystal", &Contents::Processed_crystal)
      .template Column<FullLength<>>("Mineral", &Contents::Mine_Mineral_List,
                                     [] { return std::vector<Contents::Mine_Mineral>(Contents::kMiningSlots); })
      .AfterRead([](Contents& contents, const Json&) {
        // Runs after the whole list is already in the record. An exception from here leaves
        // Table::Read as a BadValue that begins with the table's name.
        for (const auto& slot : contents.Mine_Mineral_List) CheckRange(slot.Count, 0, Contents::kMiningLevels);
      });
});

const TableOf<Contents> kTeacherWisdom(TableList::TeacherWisdom, &Records::contents, [](auto& table) {
  table.Column("WisdomBook", &Contents::WisdomBook).Column("WisdomItemList", &Contents::TeacherWidom_List);
});

const TableOf<CrystalPave> kCrystalPave(TableList::CrystalPave, &Records::crystalPave, [](auto& table) {
  // The seven levels share one JSON text in the column Levels.
  table.Object("Levels", [](auto& levels) {
    // Each name belongs to the place with the same position in the array: FadedCrystal is
    // Crystals[1], SolidStoneLevel is StoneLevels[2]. Reordering the names would hand stored
    // levels to other stones. The arrays need a place for every name, as at() throws otherwise.
    levels.Each({"RemnantsCrystal", "FadedCrystal", "RainbowCrystal"}, &CrystalPave::Crystals)
        .Each({"LunaStoneLevel", "SolarStoneLevel", "SolidStoneLevel", "TenderStoneLevel"}, &CrystalPave::StoneLevels);
  });
});

const TableOf<Artifact> kSpiritForest(TableList::SpiritForest, &Records::artifact, [](auto& table) {
  // Stamina starts full, at Maximum_Stamina, while both recharge counts start cleared.
  // DataManager::Now is passed without being called, so each missing time becomes the moment of
  // reading.
  table.Column("Spririt_Forest_Floor", &Artifact::Spririt_Forest_Floor)
      .Column("Stamina", &Artifact::Stamina, Artifact::Maximum_Stamina)
      .Column("Daily_Stamina_Recharge", &Artifact::Daily_Stamina_Recharge)
      .Column("Daily_Stamina_Recharge_InitTime", &Artifact::Daily_Stamina_Recharge_InitTime, DataManager::Now)
      .Column("Weekly_Stamina_Recharge", &Artifact::Weekly_Stamina_Recharge)
      .Column("Weekly_Stamina_Recharge_InitTime", &Artifact::Weekly_Stamina_Recharge_InitTime, DataManager::Now);
});

const TableOf<ForgottenSanctuary> kForgottenSanctuary(
    TableList::ForgottenSanctuary, &Records::forgottenSanctuary, [](auto& table) {
      // DmgUnit is a column of its own beside the object, which has the same name as the table.
      table
          .Object("ForgottenSanctuary",
                  [](auto& data) {
                    // InitTime starts now but ShopInitTime a week back: a record made on the 20th
                    // gets the 13th for its shop. If only one of these members is missing from a
                    // stored text, only that one gets its start value.
                    data.Column("Exploit", &ForgottenSanctuary::Exploit)
                        .Column("EntryCount", &ForgottenSanctuary::EntryCount)
                        .Column("InitTime", &ForgottenSanctuary::InitTime, DataManager::Now)
                        .Column("CoverStone_Ex", &ForgottenSanctuary::CoverStoneExchange)
                        .Column("Crystal_Ex", &ForgottenSanctuary::CrystalExchange)
                        .Column("GD_Ex", &ForgottenSanctuary::GD_TicketExchange)
                        .Column("TC_Ex", &ForgottenSanctuary::TC_TicketExchange)
                        .Column("ShopInitTime", &ForgottenSanctuary::ShopInitTime,
                                [] { return DataManager::Now().AddDays(-7); });
                  })
          .Column("DmgUnit", &ForgottenSanctuary::DamageUnit);
    });

const TableOf<GuildBattle> kGuildBattle(TableList::GuildBattle, &Records::guildBattle, [](auto& table) {
  // Atk and Def are each written as a JSON text. A missing InitTime is set two days back, not to
  // now.
  table.template Column<JsonText>("Atk", &GuildBattle::AttackSettingNames)
      .template Column<JsonText>("Def", &GuildBattle::DefenseSettingNames)
      .Column("Entry", &GuildBattle::CanEntry)
      .Column("InitTime", &GuildBattle::InitTime, [] { return DataManager::Now().AddDays(-2); });
});

}  // namespace
