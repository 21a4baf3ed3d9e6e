#pragma once
#include "engine/base/enum_name.h"
#include "engine/base/numbers.h"
#include "engine/base/property.h"
#include "engine/objects/time.h"

// How values become columns, and columns values again. Reading goes by a value's text, so a number that is stored as a
// text and a text that is stored as a number both serve. What can't be read throws `BadValue`, never becomes a default.

struct BadValue : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One member of a stored record, by the name under which it is written. `field` is a member pointer or a function from
// the record to the member.
template <typename Field>
struct StoredMember {
  std::string_view name;
  Field field;
};

// An item of an array member, for what stores each item by a name of its own.
template <typename Array>
constexpr auto ItemOf(Array array, size_t index) {
  return [array, index](auto& record) -> auto& { return (record.*array)[index]; };
}

// STORED_MEMBERS(Record, a, b, c) inside a record makes it storable as a JSON object with these members, in this order.
// STORED_TUPLE is the list alone, for records that store some members by other names. It is a template, so that
// only the files that store the record compile it.
#define STORED_MEMBERS(Record, ...)         \
  template <typename Self = Record>         \
  static constexpr auto StoredMembers() {   \
    return STORED_TUPLE(Self, __VA_ARGS__); \
  }
#define STORED_TUPLE(Record, ...) \
  std::tuple { STORED_EXPAND(STORED_EACH(Record, __VA_ARGS__)) }
#define STORED_PARENS ()
#define STORED_EXPAND(...) STORED_EXPAND3(STORED_EXPAND3(STORED_EXPAND3(STORED_EXPAND3(__VA_ARGS__))))
#define STORED_EXPAND3(...) STORED_EXPAND2(STORED_EXPAND2(STORED_EXPAND2(STORED_EXPAND2(__VA_ARGS__))))
#define STORED_EXPAND2(...) STORED_EXPAND1(STORED_EXPAND1(STORED_EXPAND1(STORED_EXPAND1(__VA_ARGS__))))
#define STORED_EXPAND1(...) __VA_ARGS__
#define STORED_EACH(Record, member, ...) \
  StoredMember{#member, &Record::member} __VA_OPT__(, STORED_AGAIN STORED_PARENS(Record, __VA_ARGS__))
#define STORED_AGAIN() STORED_EACH

template <typename T>
concept StoredRecord = requires { T::StoredMembers(); };

template <typename T>
Json ToJson(const T& value);
template <typename T>
void FromJson(const Json& json, T& value);
// An object's member, or none; and a new last member or item.
const Json* FindMember(const Json& object, std::string_view name);
void AddMember(Json& object, std::string_view name, Json value);
void AddItem(Json& list, Json value);
// FromJson for a member of an object; one that is missing leaves the value as it is.
template <typename T>
void ReadMember(const Json& object, std::string_view name, T& value) {
  if (const Json* member = FindMember(object, name)) FromJson(*member, value);
}

// A moment, in UTC. A midnight is one of the calendar, and stays one when that has moved meanwhile, as with summer
// time: else what begins anew with it would do so twice.
std::string WriteTime(engine::ServerTime time);
engine::ServerTime ReadTime(const std::string& text);

// A JSON value as text: a text as it is, everything else as JSON writes it.
std::string TextOf(const Json& json);
// Reads a JSON text of a column; an unreadable one throws BadValue.
Json ParseText(const Json& json);

template <typename T>
struct IsList : std::false_type {};
template <typename T>
struct IsList<std::vector<T>> : std::true_type {};
template <typename T>
struct IsArray : std::false_type {};
template <typename T, size_t n>
struct IsArray<std::array<T, n>> : std::true_type {};

// Calls `f` with a member, or one by one with the values of an array, of whatever depth.
template <typename T, typename F>
void ForEachValue(T& member, const F& f) {
  if constexpr (IsArray<std::remove_const_t<T>>::value) {
    for (auto& value : member) ForEachValue(value, f);
  } else {
    f(member);
  }
}

template <typename T>
Json ToJson(const T& value) {
  if constexpr (engine::IsProperty<T>::value) {
    return ToJson(value.Get());
  } else if constexpr (std::is_same_v<T, BigInteger>) {
    return value.str();
  } else if constexpr (std::is_same_v<T, engine::ServerTime>) {
    return WriteTime(value);
  } else if constexpr (std::is_enum_v<T>) {
    return static_cast<int64_t>(value);
  } else if constexpr (StoredRecord<T>) {
    Json object = Json::object();
    std::apply(
        [&](const auto&... member) { (AddMember(object, member.name, ToJson(std::invoke(member.field, value))), ...); },
        T::StoredMembers());
    return object;
  } else if constexpr (IsList<T>::value || IsArray<T>::value) {
    Json list = Json::array();
    for (const typename T::value_type& item : value) AddItem(list, ToJson(item));
    return list;
  } else {
    return value;
  }
}

template <std::integral T>
T ReadWhole(const Json& json) {
  const std::string text = TextOf(json);
  const T low = engine::ParseNumber<T>(text, 0);
  if (low == 0 && engine::ParseNumber<T>(text, 1) == 1) throw BadValue("not a whole number in its range: " + text);
  return low;
}

// Lists take the stored length; arrays keep their own: surplus values are ignored, missing ones leave what was there.
template <typename T>
void FromJson(const Json& json, T& value) {
  if constexpr (engine::IsProperty<T>::value) {
    auto read = value.Get();
    FromJson(json, read);
    value = std::move(read);
  } else if constexpr (std::is_same_v<T, bool>) {
    const std::string text = TextOf(json);
    const bool yes = text == "true" || text == "True" || text == "TRUE";
    if (!yes && text != "false" && text != "False" && text != "FALSE") throw BadValue("not a flag: " + text);
    value = yes;
  } else if constexpr (std::is_integral_v<T>) {
    value = ReadWhole<T>(json);
  } else if constexpr (std::is_enum_v<T>) {
    const auto read = static_cast<T>(ReadWhole<std::underlying_type_t<T>>(json));
    if (!engine::IsMember(read)) throw BadValue("not one of its kinds: " + TextOf(json));
    value = read;
  } else if constexpr (std::is_floating_point_v<T>) {
    const double read = engine::ParseReal(TextOf(json), std::numeric_limits<double>::quiet_NaN());
    if (!std::isfinite(static_cast<T>(read))) throw BadValue("not a number: " + TextOf(json));
    value = static_cast<T>(read);
  } else if constexpr (std::is_same_v<T, BigInteger>) {
    const std::string text = TextOf(json);
    value = engine::ParseBig(text, 0);
    if (value == 0 && engine::ParseBig(text, 1) == 1) throw BadValue("not a big number: " + text.substr(0, 40));
  } else if constexpr (std::is_same_v<T, engine::ServerTime>) {
    value = ReadTime(TextOf(json));
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (json.is_structured()) throw BadValue("not a text");
    value = json.is_null() ? std::string() : TextOf(json);
  } else if constexpr (StoredRecord<T>) {
    if (!json.is_object()) throw BadValue("not a record");
    std::apply([&](const auto&... member) { (ReadMember(json, member.name, std::invoke(member.field, value)), ...); },
               T::StoredMembers());
  } else if constexpr (IsList<T>::value) {
    if (!json.is_array()) throw BadValue("not a list");
    T list;
    list.reserve(json.size());
    for (const Json& item : json) {
      typename T::value_type read{};
      FromJson(item, read);
      list.push_back(std::move(read));
    }
    value = std::move(list);
  } else if constexpr (IsArray<T>::value) {
    if (!json.is_array()) throw BadValue("not a list");
    for (size_t i = 0; i < std::min(json.size(), value.size()); ++i) FromJson(json[i], value[i]);
  } else {
    static_assert(sizeof(T) == 0, "this type can't be stored");
  }
}

// The common types are compiled once, in codec.cpp.
// clang-format off
#define STORED_COMMON_TYPES(X)                                                                                \
  X(bool) X(int) X(int64_t) X(uint64_t) X(float) X(double) X(std::string) X(BigInteger) X(engine::ServerTime) \
  X(engine::Property<bool>) X(engine::Property<int>) X(engine::Property<BigInteger>)                          \
  X(std::vector<bool>) X(std::vector<int>)
// clang-format on
#define STORED_ELSEWHERE(T)              \
  extern template Json ToJson(const T&); \
  extern template void FromJson(const Json&, T&);
STORED_COMMON_TYPES(STORED_ELSEWHERE)
#undef STORED_ELSEWHERE
extern template int ReadWhole(const Json&);

// Tables and charts keep their columns without types, so that a column costs the compiler little. This finds a field
// in a record; it is a member pointer or a function from the record to a member.
using FieldFinder = std::function<void*(void* record)>;
template <typename Record, typename Field>
FieldFinder FinderOf(Field field) {
  return [field](void* record) -> void* { return &std::invoke(field, *static_cast<Record*>(record)); };
}
template <typename Record, typename Field>
using FieldType = std::remove_reference_t<std::invoke_result_t<const Field&, Record&>>;
template <typename Kind, typename T>
Json WriteField(const void* field) {
  return Kind::Write(*static_cast<const T*>(field));
}
template <typename Kind, typename T>
void ReadField(const Json& json, void* field) {
  Kind::Read(json, *static_cast<T*>(field));
}

// The kinds that a value's type alone doesn't tell.
struct ByType {
  template <typename T>
  static Json Write(const T& value) {
    return ToJson(value);
  }
  template <typename T>
  static void Read(const Json& json, T& value) {
    FromJson(json, value);
  }
};
// A record, list or array as JSON in a text.
struct JsonText {
  template <typename T>
  static Json Write(const T& value) {
    return TextOf(ToJson(value));
  }
  template <typename T>
  static void Read(const Json& json, T& value) {
    FromJson(ParseText(json), value);
  }
};
// A number as its decimal digits in a text.
struct NumberText {
  template <typename T>
  static Json Write(const T& value) {
    return TextOf(ToJson(value));
  }
  template <typename T>
  static void Read(const Json& json, T& value) {
    FromJson(json, value);
  }
};
// For a member of a stored record that serves as an index, a step or the like. A whole column has `Within`.
void CheckRange(int64_t number, int64_t low, int64_t high);
// Flags as "O" and "X".
struct OxList {
  static Json Letters(const Json& flags);
  static Json Flags(const Json& letters);
  template <typename T>
  static Json Write(const T& flags) {
    return Letters(ToJson(flags));
  }
  template <typename T>
  static void Read(const Json& json, T& flags) {
    FromJson(Flags(json), flags);
  }
};
// A list that doesn't get shorter: beyond the stored items, it stays as it is without the column.
template <typename Kind = ByType>
struct FullLength : Kind {
  template <typename T>
  static void Read(const Json& json, T& list) {
    const T whole = std::exchange(list, {});
    Kind::Read(json, list);
    for (size_t i = list.size(); i < whole.size(); ++i) list.push_back(whole[i]);
  }
};
// A list of one member of every item.
template <auto member, typename Kind = ByType>
struct EachOf {
  template <typename T>
  static auto Values(const T& items) {
    std::vector<std::decay_t<decltype(engine::ValueOf((*items.begin()).*member))>> values;
    for (const auto& item : items) values.push_back(engine::ValueOf(item.*member));
    return values;
  }
  template <typename T>
  static Json Write(const T& items) {
    return Kind::Write(Values(items));
  }
  template <typename T>
  static void Read(const Json& json, T& items) {
    auto values = Values(items);
    Kind::Read(json, values);
    for (size_t i = 0; i < std::min(values.size(), items.size()); ++i) items[i].*member = values[i];
  }
  static constexpr auto Clear = [](auto& items) {
    for (auto& item : items) item.*member = std::decay_t<decltype(item.*member)>();
  };
};
// A list of JSON texts, one an item.
struct JsonTexts {
  template <typename T>
  static Json Write(const T& items) {
    Json texts = Json::array();
    for (const auto& item : items) AddItem(texts, JsonText::Write(item));
    return texts;
  }
  template <typename T>
  static void Read(const Json& json, T& items) {
    if (!json.is_array()) throw BadValue("not a list");
    Json parsed = Json::array();
    for (const Json& text : json) AddItem(parsed, ParseText(text));
    FromJson(parsed, items);
  }
};
// A record as the list of its members' values.
struct MemberList {
  template <typename T>
  static Json Write(const T& record) {
    Json values = Json::array();
    for (const auto& member : ToJson(record).items()) values.push_back(member.value());
    return values;
  }
  template <typename T>
  static void Read(const Json& json, T& record) {
    if (!json.is_array()) throw BadValue("not a list");
    Json object = ToJson(record);
    size_t i = 0;
    for (auto& member : object.items()) {
      if (i < json.size()) member.value() = json[i++];
    }
    FromJson(object, record);
  }
};
