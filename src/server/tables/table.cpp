#include "server/tables/table.h"

static std::map<TableList, const Table*>& Registry() {
  static std::map<TableList, const Table*> tables;
  return tables;
}

Table::Table(TableList id) : id_(id) { Registry()[id] = this; }

const std::map<TableList, const Table*>& Table::All() { return Registry(); }
const Table& Table::Of(TableList id) { return *Registry().at(id); }

static Json WriteAll(const std::vector<Table::Column>& columns) {
  Json row = Json::object();
  for (const Table::Column& column : columns) row[column.name] = column.write();
  return row;
}

// What a value leaves open (a list that is too short, a member that is missing) stays as without the column.
static void ReadOne(const Table::Column& column, const Json& row) {
  column.absent();
  const auto value = row.find(column.name);
  if (value == row.end()) return;
  try {
    column.read(*value);
  } catch (const std::exception& error) {
    throw BadValue(column.name + ": " + error.what());
  }
}

std::vector<std::string> Numbered(std::string_view prefix, int count) {
  std::vector<std::string> names;
  for (int i = 1; i <= count; ++i) names.push_back(std::string(prefix) + std::to_string(i));
  return names;
}

Table::Column Table::ObjectColumn(std::string name, std::vector<Column> list) {
  const auto members = std::make_shared<std::vector<Column>>(std::move(list));
  const auto each = [members](std::function<void()> Column::* set) {
    return [members, set] {
      for (const Column& member : *members) (member.*set)();
    };
  };
  return {std::move(name), [members] { return TextOf(WriteAll(*members)); },
          [members](const Json& json) {
            const Json object = ParseText(json);
            if (!object.is_object()) throw BadValue("not a record");
            for (const Column& member : *members) ReadOne(member, object);
          },
          each(&Column::absent), each(&Column::created)};
}

Json Table::Write() const { return WriteAll(columns_); }

bool Table::Read(const Json& row) const try {
  for (const std::string& name : read_order_) ReadOne(*std::ranges::find(columns_, name, &Column::name), row);
  for (const Column& column : columns_) {
    if (std::ranges::find(read_order_, column.name) == read_order_.end()) ReadOne(column, row);
  }
  return on_read_ && on_read_(row);
} catch (const std::exception& error) {
  throw BadValue(Name() + "." + error.what());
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
