#include "server/tables/table.h"

static std::map<TableList, const Table*>& Registry() {
  static std::map<TableList, const Table*> tables;
  return tables;
}

Table::Table(TableList id) : id_(id) { Registry()[id] = this; }

const std::map<TableList, const Table*>& Table::All() { return Registry(); }
const Table& Table::Of(TableList id) { return *Registry().at(id); }

Json Table::Write() const {
  Json row = Json::object();
  for (const Column& column : columns_) row[column.name] = column.write();
  return row;
}

void Table::Read(const Json& row) const {
  const auto read = [&](const Column& column) {
    const auto value = row.find(column.name);
    if (value == row.end()) return column.absent();
    try {
      column.read(*value);
    } catch (const std::exception& error) {
      throw BadValue(Name() + "." + column.name + ": " + error.what());
    }
  };
  for (const std::string& name : read_order_) {
    read(*std::ranges::find(columns_, name, &Column::name));
  }
  for (const Column& column : columns_) {
    if (std::ranges::find(read_order_, column.name) == read_order_.end()) read(column);
  }
  if (on_read_) on_read_(row);
}

void Table::Create(const Json* older_row) const {
  for (const Column& column : columns_) column.created();
  if (on_created_) on_created_();
  if (!older_row) return;
  if (take_over_) {
    take_over_(*older_row);
  } else {
    Read(*older_row);
  }
}
