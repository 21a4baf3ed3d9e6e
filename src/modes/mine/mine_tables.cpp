#include "modes/mine/crystal_pave.h"
#include "modes/mine/mine_state.h"
#include "server/tables/table.h"

namespace {

const TableOf<MineState> kMineRenewal(TableList::MineRenewal, [](auto& table) {
  table.Column("Count", &MineState::Mine_Crystal_Count_List)
      .template Column<OxList>("Complete", &MineState::Mine_Crystal_Complete_List)
      .Column("Floor", &MineState::Mine_Floor)
      .AtLeast(0);
});

const TableOf<MineState> kMineDevelop(TableList::MineDevelop, [](auto& table) {
  table.TakesOver(TableList::Mine)
      .Column("Processed_crystal", &MineState::Processed_crystal)
      .template Column<FullLength<>>("Mineral", &MineState::Mine_Mineral_List,
                                     [] { return std::vector<MineState::Mine_Mineral>(MineState::kMiningSlots); })
      .AfterRead([](MineState& mine, const Json&) {
        for (const auto& slot : mine.Mine_Mineral_List) CheckRange(slot.Count, 0, MineState::kMiningLevels);
      });
});

const TableOf<CrystalPave> kCrystalPave(TableList::CrystalPave, &Records::crystalPave, [](auto& table) {
  table.Object("Levels", [](auto& levels) {
    levels.Each({"RemnantsCrystal", "FadedCrystal", "RainbowCrystal"}, &CrystalPave::Crystals)
        .Each({"LunaStoneLevel", "SolarStoneLevel", "SolidStoneLevel", "TenderStoneLevel"}, &CrystalPave::StoneLevels);
  });
});

}  // namespace
