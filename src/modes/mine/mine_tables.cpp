#include "modes/mine/crystal_pave.h"
#include "modes/mine/mine_state.h"
#include "server/tables/chart_bounds.h"
#include "server/tables/table.h"

namespace {

const TableRules kMineRenewalRules{"MineRenewal", {.order = 607}};
const TableOf<MineState> kMineRenewal("MineRenewal", [](auto& table) {
  table.Column("Count", &MineState::Mine_Crystal_Count_List)
      .AtLeast(0)
      .template Column<OxList>("Complete", &MineState::Mine_Crystal_Complete_List)
      .Column("Floor", &MineState::Mine_Floor)
      .Within(0, [] { return AllOf(Mine().MineMonsters); });
});

const TableRules kMineDevelopRules{"MineDevelop", {.order = 608}};
const TableOf<MineState> kMineDevelop("MineDevelop", [](auto& table) {
  table.TakesOver("Mine")
      .Column("Processed_crystal", &MineState::Processed_crystal)
      .AtLeast(0)
      .template Column<FullLength<>>("Mineral", &MineState::Mine_Mineral_List,
                                     [] { return std::vector<MineState::Mine_Mineral>(MineState::kMiningSlots); })
      .AfterRead([](MineState& mine, const Json&) {
        for (const auto& slot : mine.Mine_Mineral_List) CheckRange(slot.Count, 0, MineState::kMiningLevels);
      });
});

const TableRules kCrystalPaveRules{"CrystalPave", {.order = 704}};
const TableOf<CrystalPave> kCrystalPave("CrystalPave", [](auto& table) {
  table.Object("Levels", [](auto& levels) {
    levels.Each({"Remnants", "Faded", "Rainbow"}, &CrystalPave::Crystals)
        .AtLeast(0)
        .Each({"LunaLv", "SolarLv", "SolidLv", "TenderLv"}, &CrystalPave::StoneLevels)
        .Within(0, [] { return AllOf(Pave().ReinforcementPriceDatas); });
  });
});

}  // namespace
