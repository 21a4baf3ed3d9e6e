/*
 * Registers the tables for relics and novelties. Four of them (Relics, RelicsMaterial, Rune and
 * Corrosion) fill different members of the same Relics record. The Describe functions add the same
 * group of columns for several members, which they get as member pointers along with the names to
 * use in the row. The list of smelteries serves both the description and the check after reading,
 * so the names in the two can't drift apart.
 */
#include "growth/relics/novelties.h"
#include "growth/relics/relics.h"
#include "server/tables/table.h"

namespace {

using Workshop = RuneState::Workshop;
using Smelter = SmelteryState::Smelter;

struct SmelterColumns {
  // The start of the column names: Smeltery gives Smeltery_Open and Smeltery_Items.
  std::string name;
  Smelter SmelteryState::* smelter;
};
// Built on the first call and kept from then on, so it is there while the tables are constructed
// and still there when AfterRead uses it much later.
const std::array<SmelterColumns, 3>& Smelters() {
  static const std::array<SmelterColumns, 3> smelters{{{"Smeltery", &Relics::Smeltery},
                                                       {"MiddleSmeltery", &Relics::MiddleSmeltery},
                                                       {"NewSmeltery", &Relics::NewSmeltery}}};
  return smelters;
}

void DescribeRuins(TableOf<Relics>& table, std::string column, const std::string& level, std::string open,
                   Relics::Ruins Relics::* ruins) {
  // Object calls the function at once, so capturing the parameters by reference is enough. With
  // the level Cr_ the members are Cr_1 to Cr_16, followed by the one for Open.
  table.Object(std::move(column), [&](auto& finds) {
    finds.Each(Numbered(level, 16), In(ruins, &Relics::Ruins::Levels))
        .Column(std::move(open), In(ruins, &Relics::Ruins::Open));
  });
}

void DescribeWorkshop(TableOf<Relics>& table, const std::string& name, Workshop RuneState::* workshop) {
  // The spelling Upgarde is part of the stored column name. Correcting it would make every
  // existing value look missing.
  table.Column(name + "_Open", In(workshop, &Workshop::OpenList))
      .Column(name + "_Upgarde", In(workshop, &Workshop::조각))
      .Column(name + "_Complete", In(workshop, &Workshop::아이템));
}

const TableOf<Relics> kRelics(TableList::Relics, &Records::relics, [](auto& table) {
  constexpr auto kNewBowls = SmelteryState::NewItems<SmelteryState::Soulbowl_Item>;
  table.Object("Finds", [](auto& finds) {
    finds.Each(Numbered("Common_find_", 4), &Relics::Common_find)
        .Each(Numbered("Astana_find_", 5), &Relics::Astana_find)
        .Each(Numbered("Laurasia_find_", 5), &Relics::Laurasia_find)
        .Each(Numbered("Pandea_find_", 5), &Relics::Pandea_find);
  });
  DescribeRuins(table, "NewFinds", "NewFinds_", "New_find_Open", &Relics::New_find);
  // Adds two columns for each smeltery, six in all. Items starts from NewItems instead of being
  // cleared.
  for (const auto& [name, smelter] : Smelters()) {
    table.Column(name + "_Open", In(smelter, &Smelter::Buy_List))
        .Column(name + "_Items", In(smelter, &Smelter::Items), SmelteryState::NewItems<SmelteryState::Smeltery_Item>);
  }
  table.Column("Soulbowl_Items", &Relics::Soulbowl_Items, kNewBowls)
      .Column("ImprovedSoulbowl_Items", &Relics::Improved_Soulbowl_Items, kNewBowls)
      .Column("AwakenedSoulbowl_Items", &Relics::Awakened_Soulbowl_Items, kNewBowls)
      .AfterRead([](Relics& relics, const Json& row) {
        // Goes through all smelteries after their columns were read. A missing Items column has
        // already been filled with new items, which have to pass the same checks.
        for (const auto& [name, smelter] : Smelters()) {
          // An opened smeltery without its items starts anew.
          if (!row.contains(name + "_Items")) (relics.*smelter).Buy_List.fill(false);
          for (const auto& item : (relics.*smelter).Items) {
            CheckRange(item.Index, 0, 14);
            // The progress may be empty but has at most 10 entries.
            CheckRange(std::ssize(item.Current_progress), 0, 10);
          }
        }
      });
});

const TableOf<Relics> kRelicsMaterial(TableList::RelicsMaterial, &Records::relics, [](auto& table) {
  // One list holds the values of CurrentPowder and then those of Item, without a border between
  // them. If CurrentPowder had 3 places, the fourth value would be the first of Item, so changing
  // its size would shift everything behind it. A list that is too short leaves the rest cleared.
  table.List("Item_List", &Relics::CurrentPowder, &Relics::Item)
      .Object("Offering",
              [](auto& offering) {
                offering.Column("Current_offering", &Relics::Current_offering)
                    .Column("Artifacts", &Relics::Artifacts)
                    .Each(Numbered("Offering_num_", 23), &Relics::Offering_num);
              })
      .Column("ShiningStone", &Relics::ShiningStone);
});

const TableOf<Relics> kRune(TableList::Rune, &Records::relics, [](auto& table) {
  // Each workshop gives three columns beginning with its name, such as Rune_Open and
  // Rune_Improved_Open.
  DescribeWorkshop(table, "Rune", &Relics::Rune);
  DescribeWorkshop(table, "Rune_Improved", &Relics::Rune_Improved);
  DescribeWorkshop(table, "Rune_Awakened", &Relics::Rune_Awakened);
});

const TableOf<Relics> kCorrosion(TableList::Corrosion, &Records::relics, [](auto& table) {
  // Has the same form as NewFinds in the Relics table, with shorter member names and in a row of
  // its own.
  DescribeRuins(table, "Corrosion_Finds", "Cr_", "Cr_find_Open", &Relics::Corrosion_find);
  table.Column("CorrosionSoulbowl_Items", &Relics::Corrosion_Soulbowl_Items,
               SmelteryState::NewItems<SmelteryState::Soulbowl_Item>);
  DescribeWorkshop(table, "CorrosionRune", &Relics::침식된_Rune);
});

const TableOf<Novelties> kNovelties(TableList::Novelties, &Records::novelties, [](auto& table) {
  // The column holds a JSON text with the single member NoveltiesDatas.
  table.Object("Novelties", [](auto& novelties) { novelties.Column("NoveltiesDatas", &Novelties::NoveltiesDatas); });
});

}  // namespace
