#pragma once
#include "server/tables/bytes.h"
#include "server/tables/table_name.h"
#include "shell/game_manager.h"

// One player table: a single description loads, creates and saves its row. It stands in its feature's folder and
// registers itself; see TableOf below, and player/player_tables.cpp for an example.
class Table {
 public:
  struct Column {
    std::string name;
    std::function<Json()> write;
    std::function<void(const Json&)> read;
    std::function<void()> absent;                       // sets what a row without this column gives
    std::function<void()> created;                      // sets what a new player gets
    std::function<void(std::string& bytes)> add_bytes;  // see Bytes
    int place = 0;                                      // of the share that it belongs to
    std::function<void(const Json&)> check = {};        // throws BadValue for a number out of its range
  };

  struct Rules {
    int order = kLast;                                   // in which the start loads them
    std::initializer_list<std::string_view> after = {};  // that have to be there before it is asked for
    int percent = 0;                                     // where the loading bar goes then
    bool only_korea = false;                             // the other region has none
    std::initializer_list<std::string_view> open = {};   // columns that other players may read
  };
  // Two steps of the start lie between the tables: it asks for the mail before the first table whose order is at least
  // kAfterMail, and pauses before the first from kAfterPause on. A table without an order of its own has kLast.
  static constexpr int kAfterMail = 700, kAfterPause = 1100, kLast = 1150;

  explicit Table(TableName name) : name_(name) {}
  Table(const Table&) = delete;

  static const Table& Of(TableName name);  // throws for one that isn't described
  static const std::map<TableName, const Table*>& All();
  static std::vector<const Table*> InOrder();  // of loading

  TableName Id() const { return name_; }
  std::string Name() const { return std::string(name_); }
  const std::vector<Column>& Columns() const { return columns_; }
  int Order() const { return order_; }
  const std::vector<TableName>& After() const { return after_; }
  int Percent() const { return percent_; }
  bool OnlyKorea() const { return only_korea_; }
  const std::vector<std::string>& OpenColumns() const { return open_; }

  // All columns of the record as it is now, in their order.
  Json Write() const;
  // The same in a form that is quickly made and compared: it differs wherever the row does. It takes the room of `old`.
  std::string Bytes(std::string old = {}) const;
  // Reads a row into the record and tells whether that changed it so that it must be saved at once. A value that can't
  // be read throws BadValue, naming the column.
  bool Read(const Json& row) const;
  // Whether a value from another player's row lies within the column's range. Changes nothing.
  bool Takes(std::string_view column, const Json& value) const;
  // The older table that held this one's values. A player without a row here may still have one there.
  std::optional<TableName> Older() const { return older_; }
  // Sets the record to what a new player gets, or to what his row of the older table holds.
  void Create(const Json* older_row = nullptr) const;

 private:
  friend class TableDescription;
  friend struct TableRules;
  static Table& Described(TableName name);

  TableName name_;
  int order_ = kLast, percent_ = 0;
  bool only_korea_ = false;
  std::vector<std::string> open_;
  std::vector<TableName> after_;
  std::vector<Column> columns_;
  std::vector<std::string> read_order_;              // empty: as written
  std::map<int, std::function<void()>> on_created_;  // by the share's place
  std::map<int, std::function<bool(const Json& row)>> on_read_;
  std::optional<TableName> older_;
  std::function<void(const Json& row)> take_over_;  // empty: the older row is read like one of this table
};

// What the start and the service have to know of a table, where it isn't the usual:
//   const TableRules kPetRules{"Pet", {.open = {"RaDu"}}};
struct TableRules {
  TableRules(TableName name, const Table::Rules& rules);
};

// For a column that is one of the structs from which a record is put together.
template <typename T>
constexpr auto Its = [](auto& record) -> T& { return record; };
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

engine::ServerTime StartOfToday();
engine::ServerTime TwoDaysAgo();  // for what is due at once

// A whole table, or one feature's share of it. The shares' columns stand in the order of their places.
struct TableShare {
  explicit(false) TableShare(const char* name, int place = 0) : name(name), place(place) {}
  TableName name;
  int place;
};

// One end of a column's range: a number, an enumeration's member, or a function that is asked when a row is read.
class Bound {
 public:
  template <typename T>
  explicit(false) Bound(T bound) {
    if constexpr (std::is_invocable_v<T>) {
      ask_ = [bound] { return static_cast<double>(bound()); };
    } else {
      fixed_ = static_cast<double>(bound);
    }
  }
  double Get() const { return ask_ ? ask_() : fixed_; }

 private:
  double fixed_ = 0;
  std::function<double()> ask_;
};

// What TableOf does whatever the record's type.
class TableDescription {
 protected:
  using Action = std::function<void(void*)>;
  using RowAction = std::function<bool(void* record, const Json& row)>;

  TableDescription(TableShare share, std::function<void*()> record);
  TableDescription(const TableDescription&) = delete;

  using BytesAdder = std::function<void(void* record, std::string& bytes)>;

  void AddField(std::string name, FieldFinder field, Json (*write)(const void*), void (*read)(const Json&, void*),
                void (*add_bytes)(const void*, std::string&), Action absent);
  void AddCustom(std::string name, std::function<Json(void*)> write, std::function<void(void*, const Json&)> read,
                 BytesAdder add_bytes, Action absent);
  void MakeObject(std::string name, size_t first);  // of the columns from `first` on
  void SetNew(Json value);
  void SetRange(Bound low, Bound high);
  void SetReadOrder(std::vector<std::string> names);
  void SetCreated(Action then);
  void SetAfterRead(RowAction then);
  void SetOlder(TableName older, RowAction then);
  void Register();

  std::vector<Table::Column> columns_;
  size_t latest_ = 0;  // the first of the columns that were described last

 private:
  Table& table_;
  int place_;
  std::function<void*()> record_;
};

// The description of a table whose columns are, mostly, members of one record:
//   const TableOf<PetState> kPet("Pet", [](auto& table) { table.Column(…); });
// It also makes the record, which is then reached as `Game().Of<PetState>()`.
// Features that share a table each describe their own columns, at a place of their own:
//   const TableOf<StatueState> kStatues({"Contents", 2}, [](auto& table) { … });
template <typename Record>
class TableOf : TableDescription {
 public:
  TableOf(TableShare share, void (*describe)(TableOf&))
      : TableDescription(share, +[]() -> void* { return &Game().Of<Record>(); }) {
    Records::Register<Record>();
    describe(*this);
    Register();
  }

  // `field` is a member pointer or a function from the record to a member; `absent` is the value where the row lacks
  // the column (for an array also that of each place), a function that gives it, or one that sets the member. A new
  // player gets the same unless `New` or `Created` says otherwise.
  template <typename Kind = ByType, typename Field, typename Absent = decltype(Clear)>
  TableOf& Column(std::string name, Field field, Absent absent = Clear) {
    using T = FieldType<Record, Field>;
    AddField(std::move(name), FinderOf<Record>(field), WriteField<Kind, T>, ReadField<Kind, T>, AddFieldBytes<Kind, T>,
             Setter<T>(absent));
    return *this;
  }

  // What a new player gets in the column described last.
  template <typename Value>
  TableOf& New(Value value) {
    SetNew(ToJson(value));
    return *this;
  }

  // The range of every number in what `Column`, `Each`, `List` or `Custom` described last. A row with one outside is a
  // BadValue before the record sees it, so the range must hold all that the game itself can write. A bound may come
  // from a chart, `.Within(1, [] { return Game().Of<Stage>().MaxStage; })`; one without rows (`high` < `low`) sets no
  // limit.
  TableOf& Within(Bound low, Bound high) {
    SetRange(std::move(low), std::move(high));
    return *this;
  }
  TableOf& AtLeast(Bound low) { return Within(std::move(low), std::numeric_limits<double>::infinity()); }

  // A column for each member of an array.
  template <typename Kind = ByType, typename Field, typename Absent = decltype(Clear)>
  TableOf& Each(const std::vector<std::string>& names, Field array, Absent absent = Clear) {
    for (size_t i = 0; i < names.size(); ++i) {
      Column<Kind>(names[i], [array, i](Record& record) -> auto& { return std::invoke(array, record).at(i); }, absent);
    }
    latest_ = columns_.size() - names.size();
    return *this;
  }

  // A column with one list of several members' values, each 0 where the list is too short for it.
  template <typename Kind = ByType, typename... Field>
  TableOf& List(std::string name, Field... fields) {
    AddCustom(
        std::move(name),
        [=](void* record) {
          Json list = Json::array();
          const auto write = [&](const auto& value) { AddItem(list, ToJson(value)); };
          (ForEachValue(std::invoke(fields, Typed(record)), write), ...);
          return Kind::Write(list);
        },
        [=](void* record, const Json& json) {
          const Json list = ParseText(json);
          if (!list.is_array()) throw BadValue("not a list");
          auto next = list.begin();
          const auto read = [&](auto& value) {
            if (next != list.end()) FromJson(*next++, value);
          };
          (ForEachValue(std::invoke(fields, Typed(record)), read), ...);
        },
        [=](void* record, std::string& bytes) { (AddBytes(std::invoke(fields, Typed(record)), bytes), ...); },
        [=](void* record) { (Clear(std::invoke(fields, Typed(record))), ...); });
    return *this;
  }

  // A column with a JSON text whose members are spread over the record. `describe(table)` describes them like columns.
  template <typename Describe>
  TableOf& Object(std::string name, Describe describe) {
    const size_t first = columns_.size();
    describe(*this);
    MakeObject(std::move(name), first);
    return *this;
  }

  // A column that is more than one member: `value(record)`, which `Kind` writes, `read(record, json)` and
  // `absent(record)`.
  template <typename Kind = ByType, typename Value, typename Read, typename Absent>
  TableOf& Custom(std::string name, Value value, Read read, Absent absent) {
    AddCustom(
        std::move(name), [value](void* record) -> Json { return Kind::Write(value(Typed(record))); },
        [read](void* record, const Json& json) { read(Typed(record), json); },
        [value](void* record, std::string& bytes) {
          const auto written = value(Typed(record));
          AddFieldBytes<Kind, std::remove_const_t<decltype(written)>>(&written, bytes);
        },
        [absent](void* record) { absent(Typed(record)); });
    return *this;
  }

  // Columns named here are read first, in this order, then the others as they stand. For one share of a table only.
  TableOf& ReadFirst(std::vector<std::string> names) {
    SetReadOrder(std::move(names));
    return *this;
  }
  // `then(record)` runs after a new player's values were set.
  template <typename Then>
  TableOf& Created(Then then) {
    SetCreated([then](void* record) { then(Typed(record)); });
    return *this;
  }
  // `then(record, row)` runs after a row was read, for what depends on several columns or on older ones. It may return
  // true to have the row saved at once.
  template <typename Then>
  TableOf& AfterRead(Then then) {
    SetAfterRead(WithRow(then));
    return *this;
  }
  // An older table held these columns. `then(record, row)` reads its row where they stood there in another form.
  TableOf& TakesOver(TableName older) {
    SetOlder(older, nullptr);
    return *this;
  }
  template <typename Then>
  TableOf& TakesOver(TableName older, Then then) {
    SetOlder(older, WithRow(then));
    return *this;
  }

 private:
  static Record& Typed(void* record) { return *static_cast<Record*>(record); }

  template <typename T, typename Absent>
  static Action Setter(Absent absent) {
    if constexpr (std::is_same_v<const Absent, decltype(Clear)>) {
      return +[](void* field) { Clear(*static_cast<T*>(field)); };  // all plain functions share one std::function
    } else {
      return [absent](void* field) {
        T& member = *static_cast<T*>(field);
        if constexpr (std::is_invocable_v<Absent, T&>) {
          std::invoke(absent, member);
        } else if constexpr (std::is_invocable_v<Absent>) {
          member = absent();
        } else if constexpr (std::is_assignable_v<T&, const Absent&>) {
          member = absent;
        } else {
          ForEachValue(member, [&](auto& value) { value = absent; });
        }
      };
    }
  }

  template <typename Then>
  static RowAction WithRow(Then then) {
    return [then](void* record, const Json& row) {
      if constexpr (std::is_void_v<decltype(then(Typed(record), row))>) {
        then(Typed(record), row);
        return false;
      } else {
        return then(Typed(record), row);
      }
    };
  }
};
