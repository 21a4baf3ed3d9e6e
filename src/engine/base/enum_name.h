#pragma once
#include "prelude.h"

// The names of an enumeration's members, read from the compiler, so that they are never listed again.
// Members must be numbered from 0 up; gaps of up to 63 numbers are allowed.
namespace engine::enum_name_internal {

constexpr int kBlock = 64;

// The compiler spells the values out: "… <Colour::Red, Colour::Green, (Colour)2>]".
template <auto... values>
constexpr const char* Spell() {
  return __PRETTY_FUNCTION__;
}
template <typename E, int first, int... i>
constexpr const char* Block(std::integer_sequence<int, i...>) {
  return Spell<static_cast<E>(first + i)...>();
}

// Only a value without a name is spelled with a digit after a bracket.
constexpr bool HasName(const char* spelled) {
  int unnamed = 0;
  for (; *spelled; ++spelled) unnamed += spelled[0] == ')' && spelled[1] >= '0' && spelled[1] <= '9';
  return unnamed < kBlock;
}

void AddNames(std::string_view spelled, std::vector<std::string_view>& names);

template <typename E, int first = 0>
void Collect(std::vector<std::string_view>& names) {
  constexpr const char* spelled = Block<E, first>(std::make_integer_sequence<int, kBlock>());
  // Or all files would get the names of whichever the linker takes.
  static_assert(first > 0 || HasName(spelled), "include the header that defines this enumeration");
  if constexpr (HasName(spelled)) {
    AddNames(spelled, names);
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
