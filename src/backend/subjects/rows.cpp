// The rows of the player tables. A player writes only his own, and reads of others only the open tables.
#include "backend/subjects/rows.h"

#include "backend/json_text.h"

namespace backend {
namespace {

// The service's own fields of a row, which no column may cover.
constexpr std::string_view kRowFields[] = {"inDate", "updatedAt", "owner_inDate"};
constexpr size_t kMostColumns = 1000;
constexpr size_t kMostTablesAtOnce = 20;

const PlayerTable& TableOf(const Context& context, const std::string& name) {
  static const PlayerTable any{.open = true};
  const std::vector<PlayerTable>& tables = context.options.tables;
  if (tables.empty()) return any;
  const auto found = std::ranges::find(tables, name, &PlayerTable::name);
  if (found == tables.end()) Refuse(400, "UnknownTable", "there is no table " + name);
  return *found;
}

// Tells rows with other names of columns apart (FNV-1a); never 0, which stands for a shape that isn't known.
int64_t ShapeOf(const Json& columns) {
  constexpr uint64_t kStart = 0xCBF29CE484222325, kPrime = 0x100000001B3;
  uint64_t hash = kStart;
  for (const auto& [name, _] : columns.get_ref<const Json::object_t&>()) {
    for (const unsigned char byte : name) hash = (hash ^ byte) * kPrime;
    hash = (hash ^ 0xFF) * kPrime;
  }
  return std::bit_cast<int64_t>(hash | 1);
}

std::string Stored(const PlayerTable& table, const Json& columns) {
  std::string text = columns.dump();
  const bool fits = columns.size() <= kMostColumns && std::max(std::ssize(text), WeightOf(columns)) <= table.bytes;
  if (!fits) Refuse(413, "TooLarge", "the row is too large");
  return text;
}

Json Rows(Context& context, const std::string& owner, const std::string& table, int64_t limit) {
  Json rows = Json::array();
  for (auto row = context.Run("SELECT in_date, updated_at, columns FROM player_rows "
                              "WHERE table_name = $1 AND player = $2 ORDER BY in_date LIMIT $3",
                              table, owner, limit);
       row; row.Next()) {
    Json columns = ReadJson(row.Text(2)).value_or(Json());
    if (!columns.is_object()) Refuse(500, kDamaged, "a row of " + table + " can't be read");
    Json::object_t all;
    all.reserve(std::size(kRowFields) + columns.size());
    all.emplace("inDate", row.Text(0));
    all.emplace("updatedAt", row.Text(1));
    all.emplace("owner_inDate", owner);
    for (auto& [name, value] : columns.get_ref<Json::object_t&>()) {
      if (std::ranges::count(kRowFields, name) == 0) all.emplace_back(name, std::move(value));
    }
    rows.push_back(std::move(all));
  }
  return rows;
}

Json ReadOwn(Context& context, const Input& input) {
  const std::string& table = input.Text("table");
  TableOf(context, table);  // refuses one that there isn't
  return {{"rows", Rows(context, context.player, table, input.Number("limit"))}};
}

// A row without what its owner keeps to himself.
Json ShownOf(Json row, const std::vector<std::string>& shown) {
  if (shown.empty() || !row.is_object()) return row;
  Json::object_t rest;
  for (auto& [name, value] : row.get_ref<Json::object_t&>()) {
    if (std::ranges::count(kRowFields, name) + std::ranges::count(shown, name) > 0)
      rest.emplace(name, std::move(value));
  }
  return rest;
}

Json ReadOther(Context& context, const Input& input) {
  const std::string& owner = input.Text("player");
  const bool is_own = owner == context.player;
  Json responses = Json::array();
  for (const std::string table : input.List("tables", kMostTablesAtOnce)) {
    const PlayerTable& rules = TableOf(context, table);
    if (!rules.open && !is_own) Refuse(403, "Forbidden", table + " is private");
    Json row = FirstRow(context, owner, table);
    responses.push_back(is_own ? std::move(row) : ShownOf(std::move(row), rules.shown));
  }
  return {{"Responses", std::move(responses)}};
}

Json InsertRow(Context& context, const Input& input) {
  return {{"inDate", AddRow(context, input.Text("table"), ColumnsOf(input))}};
}

Json UpdateRow(Context& context, const Input& input) {
  const std::string &table = input.Text("table"), &id = input.Text("inDate");
  const Json& columns = ColumnsOf(input);
  // A save mostly names just the columns that the row has. Then there is nothing to merge, and it needn't be read.
  const Query replaced = context.Run(
      "UPDATE player_rows SET updated_at = $1, columns = $2 "
      "WHERE table_name = $3 AND player = $4 AND in_date = $5 AND shape = $6",
      ToText(context.now), Stored(TableOf(context, table), columns), table, context.player, id, ShapeOf(columns));
  if (replaced.changed == 0) MergeColumns(context, context.player, table, id, columns);
  return Json::object();
}

Json DeleteRow(Context& context, const Input& input) {
  const std::string& id = input.Text("inDate");
  const Query deleted = context.Run("DELETE FROM player_rows WHERE table_name = $1 AND player = $2 AND in_date = $3",
                                    input.Text("table"), context.player, id);
  if (deleted.changed == 0) Refuse(404, "NotFound", "there is no row " + id);
  return Json::object();
}

const SubjectEntry kRows({
    .name = "rows",
    .first = 3,
    .schema = {R"(
CREATE TABLE player_rows (table_name TEXT NOT NULL, player TEXT NOT NULL, in_date TEXT NOT NULL,
                          updated_at TEXT NOT NULL, columns TEXT NOT NULL, shape BIGINT NOT NULL DEFAULT 0,
                          PRIMARY KEY (table_name, player, in_date));
CREATE INDEX rows_of_player ON player_rows (player);
)"},
    .operations = {{"readOwnRows", ReadOwn},
                   {"readPlayer", ReadOther},
                   {"insert", InsertRow},
                   {"update", UpdateRow},
                   {"delete", DeleteRow}},
    .of_player = {"DELETE FROM player_rows WHERE player = $1"},
});

}  // namespace

std::string AddRow(Context& context, const std::string& name, const Json& columns) {
  const PlayerTable& table = TableOf(context, name);
  std::string id = context.NewId();
  context.Run("INSERT INTO player_rows VALUES ($1, $2, $3, $4, $5, $6)", name, context.player, id, ToText(context.now),
              Stored(table, columns), ShapeOf(columns));
  return id;
}

const Json& ColumnsOf(const Input& input) {
  const Json& columns = input.Object("columns");
  if (columns.size() > kMostColumns) Refuse(413, "TooLarge", "the row is too large");
  if (columns.contains(kLikesColumn)) Refuse(403, "Forbidden", "likes are only given by others");
  return columns;
}

Json FirstRow(Context& context, const std::string& owner, const std::string& table) {
  Json rows = Rows(context, owner, table, 1);
  return rows.empty() ? Json() : std::move(rows[0]);
}

Json MergeColumns(Context& context, const std::string& owner, const std::string& table, const std::string& id,
                  const Json& columns) {
  const Query row =
      context.Run("SELECT updated_at, columns FROM player_rows WHERE table_name = $1 AND player = $2 AND in_date = $3",
                  table, owner, id);
  if (!row) Refuse(404, "NotFound", "there is no row " + id + " in " + table);
  Json merged = ReadJson(row.Text(1)).value();
  merged.update(columns);
  context.Run(
      "UPDATE player_rows SET updated_at = $1, columns = $2, shape = $3 "
      "WHERE table_name = $4 AND player = $5 AND in_date = $6",
      owner == context.player ? ToText(context.now) : row.Text(0), Stored(TableOf(context, table), merged),
      ShapeOf(merged), table, owner, id);
  return merged;
}

}  // namespace backend
