#include "growth/smeltery/smelteries.h"
#include "growth/smeltery/soul_bottles.h"
#include "server/tables/table.h"

namespace {

using Smelter = SmelteryState::Smelter;

struct SmelterColumns {
  std::string name;
  Smelter SmelteryState::* smelter;
};
const std::array<SmelterColumns, 3>& Smelters() {
  static const std::array<SmelterColumns, 3> smelters{{{"Smeltery", &SmelteryState::Smeltery},
                                                       {"MiddleSmeltery", &SmelteryState::MiddleSmeltery},
                                                       {"NewSmeltery", &SmelteryState::NewSmeltery}}};
  return smelters;
}

constexpr auto kNewBowls = SmelteryState::NewItems<SmelteryState::Soulbowl_Item>;

void CheckBottles(const SmelteryState& state, TableName table) {
  for (const BottleShelf& shelf : BottleShelf::kAll) {
    if (shelf.table != table) continue;
    for (const auto& item : state.*shelf.state) {
      CheckRange(item.Index, 0, 14);
      CheckRange(item.Soul_Infusion, 0, 100);
      CheckRange(item.UnSeal_Rate, 0, 100);
      CheckRange(item.UnSeal_Count, 0, BottleShelf::kTries + 1);
    }
  }
}

const TableOf<SmelteryState> kSmelteries({"Relics", 1}, [](auto& table) {
  for (const auto& [name, smelter] : Smelters()) {
    table.Column(name + "_Open", In(smelter, &Smelter::Buy_List))
        .Column(name + "_Items", In(smelter, &Smelter::Items), SmelteryState::NewItems<SmelteryState::Smeltery_Item>);
  }
  table.Column("Soulbowl_Items", &SmelteryState::Soulbowl_Items, kNewBowls)
      .Column("ImprovedSoulbowl_Items", &SmelteryState::Improved_Soulbowl_Items, kNewBowls)
      .Column("AwakenedSoulbowl_Items", &SmelteryState::Awakened_Soulbowl_Items, kNewBowls)
      .AfterRead([](SmelteryState& state, const Json& row) {
        for (const auto& [name, smelter] : Smelters()) {
          // An opened smeltery without its items starts anew.
          if (!row.contains(name + "_Items")) (state.*smelter).Buy_List.fill(false);
          for (const auto& item : (state.*smelter).Items) {
            CheckRange(item.Index, 0, 14);
            CheckRange(std::ssize(item.Current_progress), 0, SmelterySite::kMarks);
            CheckRange(item.Fail_TotalCount, 0, SmelterySite::kFailMaxCount);
          }
        }
        CheckBottles(state, "Relics");
      });
});

const TableOf<SmelteryState> kCorrodedBowls({"Corrosion", 1}, [](auto& table) {
  table.Column("CorrosionSoulbowl_Items", &SmelteryState::Corrosion_Soulbowl_Items, kNewBowls)
      .AfterRead([](SmelteryState& state, const Json&) { CheckBottles(state, "Corrosion"); });
});

}  // namespace
