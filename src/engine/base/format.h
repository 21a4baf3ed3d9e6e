#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

namespace engine {

// One thing to be put into a pattern.
using Argument = std::variant<std::string, BigInteger, int64_t, uint64_t, float, double, ServerTime>;

template <typename T>
Argument ToArgument(const T& value) {
  if constexpr (IsProperty<T>::value) {
    return ToArgument(value.Get());
  } else if constexpr (std::is_same_v<T, float>) {
    return value;
  } else if constexpr (std::is_floating_point_v<T>) {
    return double{value};
  } else if constexpr (std::is_unsigned_v<T>) {
    return uint64_t{value};
  } else if constexpr (std::is_integral_v<T>) {
    return int64_t{value};
  } else if constexpr (std::is_convertible_v<T, std::string_view>) {
    return std::string(std::string_view(value));
  } else {
    return value;
  }
}

std::string FormatWith(std::string_view pattern, std::span<const Argument> arguments);

// Fills "{0}", "{1:0.##}", "{0:N2}", "{0:yyyy-MM-dd HH:mm}" and the like. It never fails: a place without an argument
// stays empty, a surplus argument is left out, and a text in a numeric place stays as it is. A 32-bit real shows at
// most 7 significant digits. The decimal point is a point in every language.
template <typename... A>
std::string Format(std::string_view pattern, const A&... arguments) {
  const std::array<Argument, sizeof...(A)> all{ToArgument(arguments)...};
  return FormatWith(pattern, all);
}

// One value by a pattern without braces: "0.##", "N0", "HH:mm"; an empty one gives the value as it is.
std::string FormatValue(const Argument& value, std::string_view pattern);

}  // namespace engine
