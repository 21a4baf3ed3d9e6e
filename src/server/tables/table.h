#pragma once
#include "server/tables/codec.h"
#include "server/tables/table_list.h"
#include "shell/game_manager.h"

// One player table: a single description loads, creates and saves its row. A table registers itself; see
// player_tables.cpp for an example.
class Table {
 public:
  struct Column {
    std::string name;
    std::function<Json()> write;
    std::function<void(const Json&)> read;
    std::function<void()> absent;   // sets what a row without this column gives
    std::function<void()> created;  // sets what a new player gets
  };

  explicit Table(TableList id);
  Table(const Table&) = delete;

  static const Table& Of(TableList id);  // throws for one that isn't described
  static const std::map<TableList, const Table*>& All();

  TableList Id() const { return id_; }
  std::string Name() const { return engine::EnumName(id_); }
  const std::vector<Column>& Columns() const { return columns_; }

  // All columns of the record as it is now, in their order.
  Json Write() const;
  // Reads a row into the record and tells whether that changed it so that it must be saved at once. A value that can't
  // be read throws BadValue, naming the column.
  bool Read(const Json& row) const;
  // The older table that held this one's values. A player without a row here may still have one there.
  std::optional<TableList> Older() const { return older_; }
  // Sets the record to what a new player gets, or to what his row of the older table holds.
  void Create(const Json* older_row = nullptr) const;

 protected:
  static Column ObjectColumn(std::string name, std::vector<Column> members);

  TableList id_;
  std::vector<Column> columns_;
  std::vector<std::string> read_order_;  // empty: as written
  std::function<void()> on_created_;
  std::function<bool(const Json& row)> on_read_;
  std::optional<TableList> older_;
  std::function<void(const Json& row)> take_over_;  // empty: the older row is read like one of this table
};

// For a column that is one of the structs from which a record is put together.
template <typename T>
constexpr auto Part = [](auto& record) -> T& { return record; };
// For a column that is a member of a struct in the record.
template <typename Struct, typename Member>
constexpr auto In(Struct inner, Member member) {
  return [=](auto& record) -> auto& { return record.*inner.*member; };
}
// Sets a member, or each place of an array, to 0, false, nothing or a new struct.
constexpr auto Clear = [](auto& member) {
  ForEachValue(member, [](auto& value) { value = std::decay_t<decltype(engine::ValueOf(value))>(); });
};
// prefix1, prefix2, …
std::vector<std::string> Numbered(std::string_view prefix, int count);

// The description of a table whose columns are, mostly, members of one record.
template <typename Record>
class TableOf : public Table {
 public:
  TableOf(TableList id, Record* const Records::* record, void (*describe)(TableOf&)) : Table(id), record_(record) {
    describe(*this);
  }

  // `field` is a member pointer or a function from the record to a member; `absent` is the value where the row lacks
  // the column (for an array also that of each place), a function that gives it, or one that sets the member. A new
  // player gets the same unless `New` or `Created` says otherwise.
  template <typename Kind = ByType, typename Field, typename Absent = decltype(Clear)>
  TableOf& Column(std::string name, Field field, Absent absent = Clear) {
    const auto record = record_;
    const auto access = [record, field]() -> auto& { return std::invoke(field, *(GameManager::instance->*record)); };
    const auto set = [access, absent] {
      if constexpr (std::is_invocable_v<Absent, decltype(access())>) {
        std::invoke(absent, access());
      } else if constexpr (std::is_invocable_v<Absent>) {
        access() = absent();
      } else if constexpr (std::is_assignable_v<decltype(access()), const Absent&>) {
        access() = absent;
      } else {
        ForEachValue(access(), [&](auto& value) { value = absent; });
      }
    };
    columns_.push_back({std::move(name), [access] { return Kind::Write(access()); },
                        [access](const Json& json) { Kind::Read(json, access()); }, set, set});
    return *this;
  }

  // What a new player gets in the column described last.
  template <typename Value>
  TableOf& New(Value value) {
    const auto field_read = columns_.back().read;
    columns_.back().created = [field_read, value] { field_read(ToJson(value)); };
    return *this;
  }

  // A column for each member of an array.
  template <typename Kind = ByType, typename Field, typename Absent = decltype(Clear)>
  TableOf& Each(const std::vector<std::string>& names, Field array, Absent absent = Clear) {
    for (size_t i = 0; i < names.size(); ++i) {
      Column<Kind>(names[i], [array, i](Record& record) -> auto& { return std::invoke(array, record).at(i); }, absent);
    }
    return *this;
  }

  // A column with one list of several members' values, each 0 where the list is too short for it.
  template <typename Kind = ByType, typename... Field>
  TableOf& List(std::string name, Field... fields) {
    return Custom(
        std::move(name),
        [=](Record& record) {
          Json list = Json::array();
          const auto write = [&](const auto& value) { list.push_back(ToJson(value)); };
          (ForEachValue(std::invoke(fields, record), write), ...);
          return Kind::Write(list);
        },
        [=](Record& record, const Json& json) {
          const Json list = ParseText(json);
          if (!list.is_array()) throw BadValue("not a list");
          auto next = list.begin();
          const auto read = [&](auto& value) {
            if (next != list.end()) FromJson(*next++, value);
          };
          (ForEachValue(std::invoke(fields, record), read), ...);
        },
        [=](Record& record) { (Clear(std::invoke(fields, record)), ...); });
  }

  // A column with a JSON text whose members are spread over the record. They are described like columns.
  TableOf& Object(std::string name, std::function<void(TableOf&)> describe) {
    std::vector<Table::Column> columns = std::exchange(columns_, {});
    describe(*this);
    columns.push_back(ObjectColumn(std::move(name), std::move(columns_)));
    columns_ = std::move(columns);
    return *this;
  }

  // A column that is more than one member.
  TableOf& Custom(std::string name, std::function<Json(Record&)> write, std::function<void(Record&, const Json&)> read,
                  std::function<void(Record&)> absent) {
    const auto record = record_;
    const auto get = [record]() -> Record& { return *(GameManager::instance->*record); };
    const auto set = [get, absent] { absent(get()); };
    columns_.push_back({std::move(name), [get, write] { return write(get()); },
                        [get, read](const Json& json) { read(get(), json); }, set, set});
    return *this;
  }

  // Columns named here are read first, in this order, then the others as they stand.
  TableOf& ReadFirst(std::vector<std::string> names) {
    read_order_ = std::move(names);
    return *this;
  }
  // Runs after a new player's values were set.
  TableOf& Created(std::function<void(Record&)> then) {
    const auto record = record_;
    on_created_ = [record, then] { then(*(GameManager::instance->*record)); };
    return *this;
  }
  // Runs after a row was read, with the row, for what depends on several columns or on older ones. It may return true
  // to have the row saved at once.
  template <typename Then>
  TableOf& AfterRead(Then then) {
    const auto record = record_;
    on_read_ = [record, then](const Json& row) {
      Record& read = *(GameManager::instance->*record);
      if constexpr (std::is_void_v<decltype(then(read, row))>) {
        then(read, row);
        return false;
      } else {
        return then(read, row);
      }
    };
    return *this;
  }
  // An older table held these columns. `then` reads its row where they stood there in another form.
  TableOf& TakesOver(TableList older, std::function<void(Record&, const Json& row)> then = nullptr) {
    const auto record = record_;
    older_ = older;
    if (then) take_over_ = [record, then](const Json& row) { then(*(GameManager::instance->*record), row); };
    return *this;
  }

 private:
  Record* const Records::* record_;
};
