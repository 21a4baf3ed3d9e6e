#include "growth/relics/novelties/novelties.h"
#include "growth/relics/offerings.h"
#include "growth/relics/relics.h"
#include "server/tables/table.h"

namespace {

void DescribeRuins(TableOf<Relics>& table, std::string column, const std::string& level, std::string open,
                   Relics::Ruins Relics::* ruins) {
  table.Object(std::move(column), [&](auto& finds) {
    finds.Each(Numbered(level, 16), In(ruins, &Relics::Ruins::Levels))
        .Within(0, Relics::kCorrosionFindCap)
        .Column(std::move(open), In(ruins, &Relics::Ruins::Open));
  });
}

const TableRules kRelicsRules{"Relics", {.order = 501}};
const TableOf<Relics> kRelics({"Relics", 0}, [](auto& table) {
  table.Object("Finds", [](auto& finds) {
    finds.Each(Numbered("Common_find_", 4), &Relics::Common_find)
        .AtLeast(0)  // regional draws lift them past their cap
        .Each(Numbered("Astana_find_", 5), &Relics::Astana_find)
        .Within(0, Relics::kAstanaCap)
        .Each(Numbered("Laurasia_find_", 5), &Relics::Laurasia_find)
        .Within(0, Relics::kLaurasiaCap)
        .Each(Numbered("Pandea_find_", 5), &Relics::Pandea_find)
        .Within(0, Relics::kPandeaCap);
  });
  DescribeRuins(table, "NewFinds", "NewFinds_", "New_find_Open", &Relics::New_find);
});

const TableRules kRelicsMaterialRules{"RelicsMaterial", {.order = 502}};
const TableOf<Relics> kRelicsMaterial("RelicsMaterial", [](auto& table) {
  table.List("Item_List", &Relics::CurrentPowder, &Relics::Item)
      .AtLeast(0)
      .Object("Offering",
              [](auto& offering) {
                offering.Column("Current_offering", &Relics::Current_offering)
                    .AtLeast(0)
                    .Column("Artifacts", &Relics::Artifacts)
                    .AtLeast(0)
                    .Each(Numbered("Offering_num_", 23), &Relics::Offering_num)
                    .Within(0, OfferingRow::kMostPoints);
              })
      .Column("ShiningStone", &Relics::ShiningStone)
      .AtLeast(0);
});

const TableRules kCorrosionRules{"Corrosion", {.order = 504}};
const TableOf<Relics> kCorrosion({"Corrosion", 0}, [](auto& table) {
  DescribeRuins(table, "Corrosion_Finds", "Cr_", "Cr_find_Open", &Relics::Corrosion_find);
});

const TableRules kNoveltiesRules{"Novelties", {.order = 505}};
const TableOf<Novelties> kNovelties("Novelties", [](auto& table) {
  table.Object("Novelties", [](auto& novelties) { novelties.Column("NoveltiesDatas", &Novelties::NoveltiesDatas); });
  table.AfterRead([](Novelties& novelties, const Json&) {
    for (const auto& [spiritual, divine, level] : novelties.NoveltiesDatas) {
      CheckRange(spiritual, 0, Novelties::kLimitInjectionRate);
      CheckRange(divine, 0, std::min(Novelties::kLimitInjectionRate, 100 - spiritual));
      CheckRange(level, 0, Novelties::kMaxLevel);
    }
  });
});

}  // namespace
