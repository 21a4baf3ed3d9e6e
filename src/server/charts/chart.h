#pragma once
#include "engine/base/enum_name.h"
#include "server/tables/codec.h"
#include "shell/game_manager.h"

// One chart: game data that all players share. A single description makes its rows, which the game hands to its
// service, and reads them back at the start. It stands in its feature's folder and registers itself; see
// battle/stage/stage_charts.cpp for an example.
class Chart {
 public:
  // When the start asks for it. What it doesn't ask for is its record's default.
  enum class Asked { Always, InKorea, Never };

  Chart(const Chart&) = delete;

  static const std::vector<const Chart*>& All();    // by name, so that the linker's order doesn't count
  static const Chart* Find(std::string_view name);  // the exact name, version included; none for an unknown one

  const std::string& Name() const { return name_; }
  Asked AskedFor() const { return asked_; }
  bool IsAsked(int server) const { return asked_ == Asked::Always || (asked_ == Asked::InKorea && server == 0); }

  // Follows from the rows, so that a game asks a server only for those that differ there.
  int Version() const;
  // The rows as the service gives them: objects whose values are texts.
  Json MakeRows() const;
  // Puts the service's rows into their record. A row that can't be read and a chart with too few rows throw BadValue;
  // the record then keeps what it held, as it does for a chart without rows that needs none.
  void Read(const Json& rows) const;
  // Puts the rows into their record without the service.
  virtual void Fill() const = 0;

 protected:
  struct ChartColumn {
    std::string name;
    FieldFinder field;
    std::string (*write)(const void* field);
    size_t (*hash)(const void* field);
    void (*read)(const Json&, void* field);
    bool optional = false;
  };
  using RowAction = std::function<void(void* row)>;

  explicit Chart(std::string name);
  virtual ~Chart();

  void AddColumn(ChartColumn column);
  // Makes the rows and shows each.
  virtual void VisitRows(const RowAction& visit) const = 0;
  // Has so many new rows filled, and then stores them.
  virtual void StoreRows(size_t count, const RowAction& fill) const = 0;

  std::string name_;
  Asked asked_ = Asked::Always;
  size_t least_rows_ = 0;
  std::vector<ChartColumn> columns_;
  FieldFinder scaled_;  // a BigInteger

 private:
  void ReadRow(const Json& object, void* row) const;
};

// For tests and tools, without a service: all charts, and these with the records of a new player.
void LoadChartsDirectly();
void LoadNewPlayer();
// What records hold before, or without, the charts that the start may not ask for.
void FillUnaskedCharts();

// A column's value as text.
template <typename Kind, typename T>
std::string ColumnText(const void* field) {
  const T& value = *static_cast<const T*>(field);
  if constexpr (std::is_floating_point_v<T>) {
    std::array<char, 32> text;
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr};
  } else {
    return TextOf(Kind::Write(value));
  }
}

// Tells a value from others without the cost of its text.
template <typename Kind, typename T>
size_t ColumnHash(const void* field) {
  if constexpr (requires(const T& value) { std::hash<T>()(value); }) {
    return std::hash<T>()(*static_cast<const T*>(field));
  } else {
    return std::hash<std::string>()(ColumnText<Kind, T>(field));
  }
}

// A text that a chart holds in both languages.
struct BothTexts {
  std::string_view ko, en;
};

// An enumeration's member by name; its number serves too.
struct MemberName {
  template <typename E>
  static Json Write(E value) {
    return engine::EnumName(value);
  }
  template <typename E>
  static void Read(const Json& json, E& value) {
    if (const auto member = engine::EnumFromName<E>(TextOf(json))) {
      value = *member;
    } else {
      FromJson(json, value);
    }
  }
};

// "O" for yes, anything else for no.
struct OxFlag {
  static Json Write(bool flag) { return flag ? "O" : "X"; }
  static void Read(const Json& json, bool& flag) { flag = TextOf(json) == "O"; }
};

template <typename Row>
class ChartOf : public Chart {
 public:
  using Rows = std::vector<Row>;

  // `make` gives the rows, `store` takes them into their record (`Game().Of<PetState>()` for a struct of a shared one)
  // and does what follows from them.
  ChartOf(std::string name, Rows (*make)(), void (*store)(Rows rows), void (*describe)(ChartOf&))
      : Chart(std::move(name)), make_(make), store_(store) {
    describe(*this);
  }

  // `field` is a member pointer or a function from the row to a member.
  template <typename Kind = ByType, typename Field>
  ChartOf& Column(std::string name, Field field) {
    using T = FieldType<Row, Field>;
    AddColumn({std::move(name), FinderOf<Row>(field), ColumnText<Kind, T>, ColumnHash<Kind, T>, ReadField<Kind, T>});
    return *this;
  }
  // A column that may be missing; what can't be read leaves the field as it is.
  template <typename Kind = ByType, typename Field>
  ChartOf& Optional(std::string name, Field field) {
    Column<Kind>(std::move(name), field);
    columns_.back().optional = true;
    return *this;
  }
  // Rows may have a column "unit": the power of ten by which this field is multiplied.
  ChartOf& Scaled(BigInteger Row::* field) {
    scaled_ = FinderOf<Row>(field);
    return *this;
  }
  ChartOf& Needs(size_t rows) {
    least_rows_ = rows;
    return *this;
  }
  ChartOf& AskedFor(Asked asked) {
    asked_ = asked;
    return *this;
  }

  void Fill() const override {
    // Texts of charts that aren't asked for follow the language that is chosen later.
    if (made_.empty() || asked_ != Asked::Always) made_ = make_();
    store_(made_);
  }

 private:
  void VisitRows(const RowAction& visit) const override {
    for (Row& row : make_()) visit(&row);
  }
  void StoreRows(size_t count, const RowAction& fill) const override {
    Rows rows(count);
    for (Row& row : rows) fill(&row);
    store_(std::move(rows));
  }

  Rows (*make_)();
  void (*store_)(Rows rows);
  mutable Rows made_;  // the rows once made, for `Fill`
};
