#include "server/charts/chart.h"

#include "server/tables/table.h"
#include "shell/hooks.h"

static std::vector<const Chart*>& Registry() {
  static std::vector<const Chart*> charts;
  return charts;
}

Chart::Chart(std::string name) : name_(std::move(name)) {
  Registry().insert(std::ranges::upper_bound(Registry(), name_, {}, &Chart::Name), this);
}
Chart::~Chart() = default;

const std::vector<const Chart*>& Chart::All() { return Registry(); }

const Chart* Chart::Find(std::string_view name) {
  const auto found = std::ranges::find(All(), name, &Chart::Name);
  return found == All().end() ? nullptr : *found;
}

void Chart::AddColumn(ChartColumn column) { columns_.push_back(std::move(column)); }

int Chart::Version() const {
  uint64_t hash = 0;
  const auto add = [&](uint64_t part) { hash = (std::rotl(hash, 5) ^ part) * 0x9e3779b97f4a7c15; };
  for (const ChartColumn& column : columns_) add(std::hash<std::string>()(column.name));
  VisitRows([&](void* row) {
    for (const ChartColumn& column : columns_) add(column.hash(column.field(row)));
  });
  return static_cast<int>(hash >> 33);
}

Json Chart::MakeRows() const {
  Json rows = Json::array();
  VisitRows([&](void* row) {
    Json& object = rows.emplace_back(Json::object());
    for (const ChartColumn& column : columns_) object.emplace(column.name, column.write(column.field(row)));
  });
  return rows;
}

void Chart::Read(const Json& rows) const {
  if (!rows.is_array() || rows.size() < least_rows_) throw BadValue(name_ + ": too few rows");
  if (rows.empty()) return;
  size_t next = 0;
  StoreRows(rows.size(), [&](void* row) {
    try {
      ReadRow(rows[next], row);
    } catch (const std::exception& error) {
      throw BadValue(name_ + ", row " + std::to_string(next) + ", " + error.what());
    }
    ++next;
  });
}

void Chart::ReadRow(const Json& object, void* row) const {
  if (!object.is_object()) throw BadValue("not an object");
  for (const ChartColumn& column : columns_) {
    const auto value = object.find(column.name);
    try {
      if (value != object.end()) {
        column.read(*value, column.field(row));
      } else if (!column.optional) {
        throw BadValue("missing");
      }
    } catch (const std::exception& error) {
      if (!column.optional) throw BadValue(column.name + ": " + error.what());
    }
  }
  if (const auto unit = object.find("unit"); scaled_ && unit != object.end()) {
    const int exponent = ReadWhole<int>(*unit);
    if (exponent < 0 || exponent > 1000) throw BadValue("unit: out of range");
    *static_cast<BigInteger*>(scaled_(row)) *= engine::Power(10, exponent);
  }
}

void LoadChartsDirectly() {
  for (const Chart* chart : Chart::All()) chart->Fill();
}

void LoadNewPlayer() {
  LoadChartsDirectly();
  for (const auto& [id, table] : Table::All()) table->Create();
  SlotsAfterLoad::Run();
}

void FillUnaskedCharts() {
  for (const Chart* chart : Chart::All()) {
    if (chart->AskedFor() != Chart::Asked::Always) chart->Fill();
  }
}
