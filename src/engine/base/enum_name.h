#pragma once
#include "prelude.h"

// The names of an enumeration's members, read from the compiler, so that they are never listed again.
// Members must be numbered from 0 up; gaps of up to 63 numbers are allowed.
namespace engine::enum_name_internal {

template <auto value>
constexpr std::string_view Read() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.find("value = ") + 8);
  text.remove_suffix(1);
  if (text.front() == '(') return {};
  return text.substr(text.rfind(':') + 1);
}

constexpr int kBlock = 64;

template <typename E, int first>
constexpr auto Block() {
  return []<int... i>(std::integer_sequence<int, i...>) {
    return std::array<std::string_view, kBlock>{Read<static_cast<E>(first + i)>()...};
  }(std::make_integer_sequence<int, kBlock>());
}

template <typename E, int first = 0>
void Collect(std::vector<std::string_view>& names) {
  static constexpr auto block = Block<E, first>();
  if constexpr (std::ranges::any_of(block, [](std::string_view name) { return !name.empty(); })) {
    names.insert(names.end(), block.begin(), block.end());
    Collect<E, first + kBlock>(names);
  }
}

}  // namespace engine::enum_name_internal

namespace engine {

// The names by number; a number without a member has an empty one.
template <typename E>
  requires std::is_enum_v<E>
const std::vector<std::string_view>& EnumNames() {
  static const std::vector<std::string_view> names = [] {
    std::vector<std::string_view> all;
    enum_name_internal::Collect<E>(all);
    while (!all.empty() && all.back().empty()) all.pop_back();
    return all;
  }();
  return names;
}

template <typename E>
  requires std::is_enum_v<E>
bool IsMember(E value) {
  const auto& names = EnumNames<E>();
  const auto number = static_cast<uint64_t>(value);
  return number < names.size() && !names[number].empty();
}

// The member's name, or its number where no member has it.
template <typename E>
  requires std::is_enum_v<E>
std::string EnumName(E value) {
  if (IsMember(value)) return std::string(EnumNames<E>()[static_cast<size_t>(value)]);
  return std::to_string(static_cast<int64_t>(value));
}

template <typename E>
  requires std::is_enum_v<E>
std::optional<E> EnumFromName(std::string_view name) {
  const auto& names = EnumNames<E>();
  const auto found = std::ranges::find(names, name);
  if (name.empty() || found == names.end()) return std::nullopt;
  return static_cast<E>(found - names.begin());
}

// How many numbers the members take, from 0 to the last.
template <typename E>
size_t EnumCount() {
  return EnumNames<E>().size();
}

}  // namespace engine
