#pragma once
#include "engine/base/enum_name.h"
#include "server/tables/codec.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

// One chart: game data that all players share. A single description makes its rows, which the game hands to its
// service, and reads them back at the start. A chart registers itself; see stage_charts.cpp for an example.
class Chart {
 public:
  // When the start asks for it. What it doesn't ask for is its record's default.
  enum class Asked { Always, InKorea, Never };

  Chart(const Chart&) = delete;

  static const std::vector<const Chart*>& All();
  static const Chart* Find(std::string_view name);  // the exact name, version included; none for an unknown one

  const std::string& Name() const { return name_; }
  Asked AskedFor() const { return asked_; }
  bool IsAsked(int server) const { return asked_ == Asked::Always || (asked_ == Asked::InKorea && server == 0); }

  // Follows from the rows, so that the service takes them anew whenever they have changed.
  virtual int Version() const = 0;
  // The rows as the service keeps them: objects whose values are texts.
  virtual Json MakeRows() const = 0;
  // Puts the service's rows into their record. A row that can't be read and a chart with too few rows throw BadValue;
  // the record then keeps what it held, as it does for a chart without rows that needs none.
  virtual void Read(const Json& rows) const = 0;
  // Puts the rows into their record without the service.
  virtual void Fill() const = 0;

 protected:
  explicit Chart(std::string name);
  virtual ~Chart() = default;

  std::string name_;
  Asked asked_ = Asked::Always;
  size_t least_rows_ = 0;
};

// For tests and tools, without a service: all charts, and these with the records of a new player.
void LoadChartsDirectly();
void LoadNewPlayer();
// What records hold before, or without, the charts that the start may not ask for.
void FillUnaskedCharts();

// A column's value as text.
template <typename Kind, typename T>
std::string ColumnText(const T& value) {
  if constexpr (std::is_floating_point_v<T>) {
    std::array<char, 32> text;
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr};
  } else {
    return TextOf(Kind::Write(value));
  }
}

// Tells a value from others without the cost of its text.
template <typename Kind, typename T>
size_t ColumnHash(const T& value) {
  if constexpr (requires { std::hash<T>()(value); }) {
    return std::hash<T>()(value);
  } else {
    return std::hash<std::string>()(ColumnText<Kind>(value));
  }
}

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

// Goods by their name in mails.
struct GoodsName {
  static Json Write(Reword goods) { return Publiclibrary::PostRewordToName(goods); }
  static void Read(const Json& json, Reword& goods) { goods = Publiclibrary::PostNameToReword(TextOf(json)); }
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

  // `make` gives the rows, `store` takes them into their record and does what follows from them.
  ChartOf(std::string name, Rows (*make)(), void (*store)(Rows rows), void (*describe)(ChartOf&))
      : Chart(std::move(name)), make_(make), store_(store) {
    describe(*this);
  }

  // `field` is a member pointer or a function from the row to a member.
  template <typename Kind = ByType, typename Field>
  ChartOf& Column(std::string name, Field field) {
    columns_.push_back({std::move(name), [field](const Row& row) { return ColumnText<Kind>(std::invoke(field, row)); },
                        [field](const Row& row) { return ColumnHash<Kind>(std::invoke(field, row)); },
                        [field](const Json& value, Row& row) { Kind::Read(value, std::invoke(field, row)); }});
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
    scaled_ = field;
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

  int Version() const override {
    uint64_t hash = 0;
    const auto add = [&](uint64_t part) { hash = (std::rotl(hash, 5) ^ part) * 0x9e3779b97f4a7c15; };
    for (const ColumnOf& column : columns_) add(std::hash<std::string>()(column.name));
    for (const Row& row : make_()) {
      for (const ColumnOf& column : columns_) add(column.hash(row));
    }
    return static_cast<int>(hash >> 33);
  }

  Json MakeRows() const override {
    Json rows = Json::array();
    for (const Row& row : make_()) {
      Json& object = rows.emplace_back(Json::object());
      for (const ColumnOf& column : columns_) object.emplace(column.name, column.write(row));
    }
    return rows;
  }

  void Read(const Json& rows) const override {
    if (!rows.is_array() || rows.size() < least_rows_) throw BadValue(name_ + ": too few rows");
    if (rows.empty()) return;
    Rows read(rows.size());
    for (size_t i = 0; i < rows.size(); ++i) {
      try {
        ReadRow(rows[i], read[i]);
      } catch (const std::exception& error) {
        throw BadValue(name_ + ", row " + std::to_string(i) + ", " + error.what());
      }
    }
    store_(std::move(read));
  }

  void Fill() const override {
    // Texts of charts that aren't asked for follow the language that is chosen later.
    if (made_.empty() || asked_ != Asked::Always) made_ = make_();
    store_(made_);
  }

 private:
  struct ColumnOf {
    std::string name;
    std::function<std::string(const Row&)> write;
    std::function<size_t(const Row&)> hash;
    std::function<void(const Json&, Row&)> read;
    bool optional = false;
  };

  void ReadRow(const Json& object, Row& row) const {
    if (!object.is_object()) throw BadValue("not an object");
    for (const ColumnOf& column : columns_) {
      const auto value = object.find(column.name);
      try {
        if (value != object.end()) {
          column.read(*value, row);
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
      row.*scaled_ *= engine::Power(10, exponent);
    }
  }

  Rows (*make_)();
  void (*store_)(Rows rows);
  std::vector<ColumnOf> columns_;
  BigInteger Row::* scaled_ = nullptr;
  mutable Rows made_;  // the rows once made, for `Fill`
};
