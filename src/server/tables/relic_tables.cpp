#include "growth/relics/novelties.h"
#include "growth/relics/relics.h"
#include "server/tables/table.h"

namespace {

using Workshop = RuneState::Workshop;

void DescribeSmeltery(TableOf<Relics>& table, const std::string& name, std::array<bool, 15> SmelteryState::*open,
                      std::array<SmelteryState::Smeltery_Item, 15> SmelteryState::*items) {
  table.Column(name + "_Open", open, false)
      .Column(name + "_Items", items, SmelteryState::NewItems<SmelteryState::Smeltery_Item>);
}

void DescribeWorkshop(TableOf<Relics>& table, const std::string& name, Workshop RuneState::*workshop) {
  const auto part = [workshop](auto member) {
    return [=](Relics & relics) -> auto& { return relics.*workshop.*member; };
  };
  table.Column(name + "_Open", part(&Workshop::OpenList), false)
      .Column(name + "_Upgarde", part(&Workshop::조각), 0)
      .Column(name + "_Complete", part(&Workshop::아이템), false);
}

const TableOf<Relics> kRelics(TableList::Relics, &Records::relics, [](auto& table) {
  constexpr auto kNewBowls = SmelteryState::NewItems<SmelteryState::Soulbowl_Item>;
  table
      .Object("Finds",
              [](auto& finds) {
                finds.Each(Numbered("Common_find_", 4), &Relics::Common_find, 0)
                    .Each(Numbered("Astana_find_", 5), &Relics::Astana_find, 0)
                    .Each(Numbered("Laurasia_find_", 5), &Relics::Laurasia_find, 0)
                    .Each(Numbered("Pandea_find_", 5), &Relics::Pandea_find, 0);
              })
      .Object("NewFinds", [](auto& finds) {
        finds.Each(Numbered("NewFinds_", 16), &Relics::New_find, 0)
            .Column("New_find_Open", &Relics::New_find_Open, false);
      });
  DescribeSmeltery(table, "Smeltery", &Relics::Smeltery_Buy_List, &Relics::Smeltery);
  DescribeSmeltery(table, "MiddleSmeltery", &Relics::MiddleSmeltery_Buy_List, &Relics::MiddleSmeltery);
  DescribeSmeltery(table, "NewSmeltery", &Relics::NewSmeltery_Buy_List, &Relics::NewSmeltery);
  table.Column("Soulbowl_Items", &Relics::Soulbowl_Items, kNewBowls)
      .Column("ImprovedSoulbowl_Items", &Relics::Improved_Soulbowl_Items, kNewBowls)
      .Column("AwakenedSoulbowl_Items", &Relics::Awakened_Soulbowl_Items, kNewBowls)
      .AfterRead([](Relics& relics, const Json& row) {
        // An opened smeltery without its items starts anew.
        if (!row.contains("Smeltery_Items")) relics.Smeltery_Buy_List.fill(false);
        if (!row.contains("MiddleSmeltery_Items")) relics.MiddleSmeltery_Buy_List.fill(false);
        if (!row.contains("NewSmeltery_Items")) relics.NewSmeltery_Buy_List.fill(false);
        for (const auto* smeltery : {&relics.Smeltery, &relics.MiddleSmeltery, &relics.NewSmeltery}) {
          for (const auto& item : *smeltery) {
            CheckRange(item.Index, 0, 14);
            CheckRange(std::ssize(item.Current_progress), 0, 10);
          }
        }
      });
});

const TableOf<Relics> kRelicsMaterial(TableList::RelicsMaterial, &Records::relics, [](auto& table) {
  table.List("Item_List", &Relics::CurrentPowder, &Relics::Item)
      .Object("Offering",
              [](auto& offering) {
                offering.Column("Current_offering", &Relics::Current_offering, 0)
                    .Column("Artifacts", &Relics::Artifacts, 0)
                    .Each(Numbered("Offering_num_", 23), &Relics::Offering_num, 0);
              })
      .Column("ShiningStone", &Relics::ShiningStone, 0);
});

const TableOf<Relics> kRune(TableList::Rune, &Records::relics, [](auto& table) {
  DescribeWorkshop(table, "Rune", &Relics::Rune);
  DescribeWorkshop(table, "Rune_Improved", &Relics::Rune_Improved);
  DescribeWorkshop(table, "Rune_Awakened", &Relics::Rune_Awakened);
});

const TableOf<Relics> kCorrosion(TableList::Corrosion, &Records::relics, [](auto& table) {
  table
      .Object("Corrosion_Finds",
              [](auto& finds) {
                finds.Each(Numbered("Cr_", 16), &Relics::Corrosion_find, 0)
                    .Column("Cr_find_Open", &Relics::Corrosion_find_Open, false);
              })
      .Column("CorrosionSoulbowl_Items", &Relics::Corrosion_Soulbowl_Items,
              SmelteryState::NewItems<SmelteryState::Soulbowl_Item>);
  DescribeWorkshop(table, "CorrosionRune", &Relics::침식된_Rune);
});

const TableOf<Novelties> kNovelties(TableList::Novelties, &Records::novelties, [](auto& table) {
  table.Object("Novelties", [](auto& novelties) {
    novelties.Column("NoveltiesDatas", &Novelties::NoveltiesDatas,
                     [] { return decltype(Novelties::NoveltiesDatas)(); });
  });
});

}  // namespace
