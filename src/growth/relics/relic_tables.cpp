#include "growth/relics/novelties.h"
#include "growth/relics/relics.h"
#include "growth/relics/statue_state.h"
#include "server/tables/table.h"

namespace {

void DescribeRuins(TableOf<Relics>& table, std::string column, const std::string& level, std::string open,
                   Relics::Ruins Relics::* ruins) {
  table.Object(std::move(column), [&](auto& finds) {
    finds.Each(Numbered(level, 16), In(ruins, &Relics::Ruins::Levels))
        .Column(std::move(open), In(ruins, &Relics::Ruins::Open));
  });
}

const TableOf<Relics> kRelics({TableList::Relics, 0}, &Records::relics, [](auto& table) {
  table.Object("Finds", [](auto& finds) {
    finds.Each(Numbered("Common_find_", 4), &Relics::Common_find)
        .Each(Numbered("Astana_find_", 5), &Relics::Astana_find)
        .Each(Numbered("Laurasia_find_", 5), &Relics::Laurasia_find)
        .Each(Numbered("Pandea_find_", 5), &Relics::Pandea_find);
  });
  DescribeRuins(table, "NewFinds", "NewFinds_", "New_find_Open", &Relics::New_find);
});

const TableOf<Relics> kRelicsMaterial(TableList::RelicsMaterial, &Records::relics, [](auto& table) {
  table.List("Item_List", &Relics::CurrentPowder, &Relics::Item)
      .Object("Offering",
              [](auto& offering) {
                offering.Column("Current_offering", &Relics::Current_offering)
                    .Column("Artifacts", &Relics::Artifacts)
                    .Each(Numbered("Offering_num_", 23), &Relics::Offering_num);
              })
      .Column("ShiningStone", &Relics::ShiningStone);
});

const TableOf<Relics> kCorrosion({TableList::Corrosion, 0}, &Records::relics, [](auto& table) {
  DescribeRuins(table, "Corrosion_Finds", "Cr_", "Cr_find_Open", &Relics::Corrosion_find);
});

const TableOf<StatueState> kStatues({TableList::Contents, 2}, [](auto& table) {
  table.Object("Statue", [](auto& object) { object.Each(Numbered("Statue_", 6), &StatueState::Statue); });
});

const TableOf<Novelties> kNovelties(TableList::Novelties, &Records::novelties, [](auto& table) {
  table.Object("Novelties", [](auto& novelties) { novelties.Column("NoveltiesDatas", &Novelties::NoveltiesDatas); });
});

}  // namespace
