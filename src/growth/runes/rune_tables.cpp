#include "growth/runes/rune_workshops.h"
#include "server/tables/table.h"

namespace {

using Workshop = RuneState::Workshop;

void DescribeWorkshop(TableOf<RuneState>& table, const std::string& name, Workshop RuneState::* workshop) {
  const int max_level = std::ranges::find(RuneWorkshop::kAll, workshop, &RuneWorkshop::state)->max_level;
  table.Column(name + "_Open", In(workshop, &Workshop::OpenList))
      .Column(name + "_Upgarde", In(workshop, &Workshop::조각))
      .Within(0, max_level)
      .Column(name + "_Complete", In(workshop, &Workshop::아이템));
}

const TableRules kRuneRules{"Rune", {.order = 503}};
const TableOf<RuneState> kRune("Rune", [](auto& table) {
  DescribeWorkshop(table, "Rune", &RuneState::Rune);
  DescribeWorkshop(table, "Rune_Improved", &RuneState::Rune_Improved);
  DescribeWorkshop(table, "Rune_Awakened", &RuneState::Rune_Awakened);
});

const TableOf<RuneState> kCorrodedRunes({"Corrosion", 2}, [](auto& table) {
  DescribeWorkshop(table, "CorrosionRune", &RuneState::침식된_Rune);
});

}  // namespace
