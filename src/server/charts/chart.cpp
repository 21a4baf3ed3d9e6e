#include "server/charts/chart.h"

#include "server/tables/table.h"
#include "shell/hooks.h"

static std::vector<const Chart*>& Registry() {
  static std::vector<const Chart*> charts;
  return charts;
}

Chart::Chart(std::string name) : name_(std::move(name)) { Registry().push_back(this); }

const std::vector<const Chart*>& Chart::All() { return Registry(); }

const Chart* Chart::Find(std::string_view name) {
  const auto found = std::ranges::find(All(), name, &Chart::Name);
  return found == All().end() ? nullptr : *found;
}

void LoadChartsDirectly() {
  for (const Chart* chart : Chart::All()) chart->Fill();
}

void LoadNewPlayer() {
  LoadChartsDirectly();
  for (const auto& [id, table] : Table::All()) table->Create();
  FillAllSlots();
}

void FillUnaskedCharts() {
  for (const Chart* chart : Chart::All()) {
    if (chart->AskedFor() != Chart::Asked::Always) chart->Fill();
  }
}
