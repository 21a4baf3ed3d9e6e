#pragma once
#include "server/tables/codec.h"

template <typename T>
constexpr bool kIsItsBytes = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, engine::ServerTime>;

// Appends a value's bytes. They differ wherever the value's JSON does and cost a tiny part of that, so a save finds by
// them what has changed.
template <typename T>
void AddBytes(const T& value, std::string& bytes) {
  const auto add = [&](const auto* first, size_t count) {
    bytes.append(reinterpret_cast<const char*>(first), count * sizeof(*first));
  };
  if constexpr (engine::IsProperty<T>::value) {
    AddBytes(value.Get(), bytes);
  } else if constexpr (kIsItsBytes<T>) {
    add(&value, 1);
  } else if constexpr (std::is_same_v<T, BigInteger>) {
    const auto& number = value.backend();
    AddBytes(number.sign(), bytes);
    AddBytes(number.size(), bytes);
    add(number.limbs(), number.size());
  } else if constexpr (StoredRecord<T>) {
    std::apply([&](const auto&... member) { (AddBytes(std::invoke(member.field, value), bytes), ...); },
               T::StoredMembers());
  } else if constexpr (IsList<T>::value || IsArray<T>::value || std::is_same_v<T, std::string>) {
    AddBytes(value.size(), bytes);
    if constexpr (kIsItsBytes<typename T::value_type> && !std::is_same_v<T, std::vector<bool>>) {
      add(value.data(), value.size());
    } else {
      for (const typename T::value_type& item : value) AddBytes(item, bytes);
    }
  } else {
    AddBytes(ToJson(value).dump(-1, ' ', false, Json::error_handler_t::replace), bytes);
  }
}

// Whether a column's kind writes as `Base` does. One that is made of it may still read in a way of its own.
template <typename Kind, typename T, typename Base>
concept WritesLike = std::derived_from<Kind, Base> && &Kind::template Write<T> == &Base::template Write<T>;
// Whether what it writes depends on nothing but the value's JSON.
template <typename Kind, typename T>
concept WritesByJson =
    WritesLike<Kind, T, ByType> || WritesLike<Kind, T, JsonText> || WritesLike<Kind, T, NumberText> ||
    WritesLike<Kind, T, OxList> || WritesLike<Kind, T, JsonTexts> || WritesLike<Kind, T, MemberList>;

// Any other kind's bytes are those of what it writes, or of its `Values`, where it writes nothing else.
template <typename Kind, typename T>
void AddFieldBytes(const void* field, std::string& bytes) {
  const T& value = *static_cast<const T*>(field);
  if constexpr (WritesByJson<Kind, T>) {
    AddBytes(value, bytes);
  } else if constexpr (requires { Kind::Values(value); }) {
    AddBytes(Kind::Values(value), bytes);
  } else {
    AddBytes(Kind::Write(value), bytes);
  }
}
