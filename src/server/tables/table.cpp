/*
 * Keeps the registry of all tables and turns their descriptions into functions that write, read,
 * check and create rows. A TableDescription first gathers columns of its own, and Register then
 * merges them into the Table of that name, which several shares and rules may fill in whatever
 * order they are constructed. On reading, each column is first set to its absent value and then
 * read, and the shares' AfterRead functions run once all columns are done. Errors gather the
 * column's and the table's name on their way out as BadValue.
 */
#include "server/tables/table.h"

#include "backend/backend.h"
#include "backend/json_text.h"
#include "server/game_clock.h"
#include "server/session.h"
#include "server/tables/daily.h"
#include "server/tables/row_writing.h"

static std::map<TableName, const Table*>& Registry() {
  // Local to a function so that it exists on first use: tables register from constants in many
  // files, whose order of construction isn't fixed.
  static std::map<TableName, const Table*> tables;
  return tables;
}

// Whoever names a table first makes it.
Table& Table::Described(TableName name) {
  static std::map<TableName, Table> tables;
  // Elements of a std::map never move, so the pointer in the registry and the reference in each
  // TableDescription stay valid as more tables are added.
  Table& table = tables.try_emplace(name, name).first->second;
  Registry()[name] = &table;
  return table;
}

const std::map<TableName, const Table*>& Table::All() { return Registry(); }

const Table& Table::Of(TableName name) {
  const auto table = All().find(name);
  if (table == All().end()) throw std::logic_error("no table " + std::string(name));
  return *table->second;
}

std::vector<const Table*> Table::InOrder() {
  std::vector<const Table*> tables;
  for (const Table* table : All() | std::views::values) tables.push_back(table);
  // Tables with the same order, such as all that keep kLast, stay in the order of the map.
  std::ranges::stable_sort(tables, {}, &Table::Order);
  return tables;
}

// Merges instead of replacing, so several rules for one table give the same order and percent
// whichever is constructed first. Rules with the orders 300 and 700 give 300, and one without an
// order has kLast and changes nothing.
TableRules::TableRules(TableName name, const Table::Rules& rules) {
  Table& table = Table::Described(name);
  table.order_ = std::min(table.order_, rules.order);
  table.after_.insert(table.after_.end(), rules.after.begin(), rules.after.end());
  table.percent_ = std::max(table.percent_, rules.percent);
  table.only_korea_ |= rules.only_korea;
  table.open_.insert(table.open_.end(), rules.open.begin(), rules.open.end());
}

static Json WriteAll(const std::vector<Table::Column>& columns) {
  Json row = Json::object();
  // Appends straight to the object's storage, which keeps the columns' order but doesn't look for
  // duplicates, so the names have to be unique.
  auto& members = row.get_ref<Json::object_t&>();
  members.reserve(columns.size());  // growing would copy all that is in it
  for (const Table::Column& column : columns) members.emplace_back(column.name, column.write());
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
    // Nested objects add a name at each level. A bad Fire in the player's Property ends as
    // "PlayerInfo.Property: Fire: " and the reason.
    throw BadValue(column.name + ": " + error.what());
  }
}

std::vector<std::string> Numbered(std::string_view prefix, int count) {
  std::vector<std::string> names;
  for (int i = 1; i <= count; ++i) names.push_back(std::string(prefix) + std::to_string(i));
  return names;
}

engine::ServerTime StartOfToday() { return Now().Date(); }
engine::ServerTime TwoDaysAgo() { return Now().AddDays(-2); }

void GoBackWithTheDate(engine::ServerTime& midnight, int days_ahead) {
  const backend::Backend* own = OwnService();
  // Only ever moves the time back. With today the 10th and days_ahead 1, the 15th becomes the
  // 11th, while the 9th stays. Without a service, or if its date wasn't ahead, nothing changes.
  if (own && own->DateWasAhead()) midnight = std::min(midnight, StartOfToday().AddDays(days_ahead));
}

Json Table::Write() const {
  // The same signal takes lent values out and puts them back, so the two calls have to stay a pair
  // around the writing.
  AroundRowWriting();
  Json row = WriteAll(columns_);
  AroundRowWriting();
  return row;
}

std::string Table::Bytes(std::string old) const {
  std::string bytes = std::move(old);
  // Clearing normally keeps the room that was moved in from the old string, so repeated calls
  // seldom allocate.
  bytes.clear();
  AroundRowWriting();
  for (const Column& column : columns_) column.add_bytes(bytes);
  AroundRowWriting();
  return bytes;
}

bool Table::Read(const Json& row) const try {
  // The result of find is used without a test, so each name given to ReadFirst has to be a column
  // of this table.
  for (const std::string& name : read_order_) ReadOne(*std::ranges::find(columns_, name, &Column::name), row);
  for (const Column& column : columns_) {
    if (std::ranges::find(read_order_, column.name) == read_order_.end()) ReadOne(column, row);
  }
  bool changed = false;
  // The |= doesn't stop at the first true, so every share's function runs, in the order of their
  // places.
  for (const auto& [place, then] : on_read_) changed |= then(row);
  return changed;
} catch (const std::exception& error) {
  throw BadValue(Name() + "." + error.what());
}

bool Table::Takes(std::string_view column, const Json& value) const try {
  const auto found = std::ranges::find(columns_, column, &Column::name);
  // A column that is unknown or has no range accepts everything.
  if (found != columns_.end() && found->check) found->check(value);
  return true;
} catch (const std::exception&) {
  return false;
}

void Table::Create(const Json* older_row) const {
  // The new values come first and the older row goes over them. Where Read handles that row, a
  // column it lacks ends with its absent value, not with the one from New.
  for (const Column& column : columns_) column.created();
  for (const auto& [place, then] : on_created_) then();
  if (!older_row) return;
  if (take_over_) {
    take_over_(*older_row);
  } else {
    Read(*older_row);
  }
}

// Keeps a function that finds the record, not the record itself, and asks it again on each use.
TableDescription::TableDescription(TableShare share, std::function<void*()> record)
    : table_(Table::Described(share.name)), place_(share.place), record_(std::move(record)) {}

void TableDescription::AddField(std::string name, FieldFinder field, Json (*write)(const void*),
                                void (*read)(const Json&, void*), void (*add_bytes)(const void*, std::string&),
                                Action absent) {
  AddCustom(
      std::move(name), [=](void* record) { return write(field(record)); },
      [=](void* record, const Json& json) { read(json, field(record)); },
      [=](void* record, std::string& bytes) { add_bytes(field(record), bytes); },
      [=](void* record) { absent(field(record)); });
}

void TableDescription::AddCustom(std::string name, std::function<Json(void*)> write,
                                 std::function<void(void*, const Json&)> read, BytesAdder add_bytes, Action absent) {
  // One function serves as both absent and created until SetNew replaces the latter.
  const auto set = [record = record_, absent] { absent(record()); };
  latest_ = columns_.size();
  columns_.push_back({std::move(name), [record = record_, write] { return write(record()); },
                      [record = record_, read](const Json& json) { read(record(), json); }, set, set,
                      [record = record_, add_bytes](std::string& bytes) { add_bytes(record(), bytes); }, place_});
}

void TableDescription::MakeObject(std::string name, size_t first) {
  using Column = Table::Column;
  // The members leave the table's own columns and live on behind a shared pointer, so copies of
  // the functions below all use the same list.
  const auto members = std::make_shared<std::vector<Column>>(columns_.begin() + first, columns_.end());
  const auto each = [members](std::function<void()> Column::* set) {
    return [members, set] {
      for (const Column& member : *members) (member.*set)();
    };
  };
  const auto object_in = [](const Json& json) {
    Json object = ParseText(json);
    if (!object.is_object()) throw BadValue("not a record");
    return object;
  };
  columns_.resize(first);
  latest_ = first;
  columns_.push_back({std::move(name), [members] { return TextOf(WriteAll(*members)); },
                      [members, object_in](const Json& json) {
                        // A member missing from the text gets its own absent value. If the whole
                        // column is missing, every member gets one.
                        const Json object = object_in(json);
                        for (const Column& member : *members) ReadOne(member, object);
                      },
                      each(&Column::absent), each(&Column::created),
                      [members](std::string& bytes) {
                        for (const Column& member : *members) member.add_bytes(bytes);
                      },
                      place_,
                      [members, object_in](const Json& json) {
                        const Json object = object_in(json);
                        for (const Column& member : *members) {
                          // Only members that are present are checked, so Takes also covers ranges
                          // within an object.
                          if (member.check && object.contains(member.name)) member.check(object[member.name]);
                        }
                      }});
}

void TableDescription::SetNew(Json value) {
  // The value passes through the column's read as it stands now, so a Within that follows New
  // doesn't check it.
  columns_.back().created = [read = columns_.back().read, value = std::move(value)] { read(value); };
}

// What is no number at all is left to the column's own reading to refuse.
static void CheckNumbers(const Json& json, double low, double high, int depth = 0) {
  constexpr int kDeepest = 8;
  // Counts lists within lists as well as JSON texts within texts, so the recursion ends for every
  // input.
  if (depth > kDeepest) throw BadValue("nested too deeply");
  if (json.is_structured()) {
    for (const Json& item : json) CheckNumbers(item, low, high, depth + 1);
    return;
  }
  // Numbers may be stored as text, and a text may itself hold a list: for "[1,2]" both numbers are
  // checked.
  const std::string text = TextOf(json);
  if (const auto inner = backend::ReadJson(text); inner && inner->is_structured())
    return CheckNumbers(*inner, low, high, depth + 1);
  const double number = std::strtod(text.c_str(), nullptr);  // infinite where it has too many digits
  // If high is below low, as with an empty chart, only the lower end counts: between 1 and 0, 500
  // passes and 0 doesn't.
  if (number < low || (number > high && high >= low)) throw BadValue("out of range: " + text.substr(0, 40));
}

void TableDescription::SetRange(Bound low, Bound high) {
  // Starts at latest_, so after Each the range applies to all the columns it added.
  for (Table::Column& column : std::span(columns_).subspan(latest_)) {
    // An earlier check is kept inside the new one, so both ranges hold. The bounds are asked for
    // at each check, when a chart they come from may have its rows.
    column.check = [=, inner = column.check](const Json& json) {
      CheckNumbers(json, low.Get(), high.Get());
      if (inner) inner(json);
    };
    // Takes the check just built, so a value out of range never gets to the earlier read.
    column.read = [check = column.check, read = column.read](const Json& json) {
      check(json);
      read(json);
    };
  }
}

void TableDescription::SetReadOrder(std::vector<std::string> names) { table_.read_order_ = std::move(names); }

void TableDescription::SetCreated(Action then) {
  // There is one function for each place, so a second Created in the same share replaces the
  // first.
  table_.on_created_[place_] = [record = record_, then] { then(record()); };
}

void TableDescription::SetAfterRead(RowAction then) {
  table_.on_read_[place_] = [record = record_, then](const Json& row) { return then(record(), row); };
}

void TableDescription::SetOlder(TableName older, RowAction then) {
  table_.older_ = older;
  // What the function returns is dropped here, unlike in SetAfterRead. Without one, take_over_
  // stays empty and Create reads the older row with Read.
  if (then) table_.take_over_ = [record = record_, then](const Json& row) { then(record(), row); };
}

void TableDescription::Register() {
  std::vector<Table::Column>& all = table_.columns_;
  // Otherwise the linker would decide their order.
  if (std::ranges::find(all, place_, &Table::Column::place) != all.end()) {
    throw std::logic_error("two shares of " + table_.Name() + " have the same place");
  }
  // Keeps the columns sorted by place whatever the order of registration: place 1 goes between 0
  // and 2 even if it comes last.
  all.insert(std::ranges::upper_bound(all, place_, {}, &Table::Column::place), columns_.begin(), columns_.end());
  columns_.clear();
}
