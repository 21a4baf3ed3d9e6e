#pragma once
#include "prelude.h"

namespace engine {

// The whole part of a real. What doesn't fit gives the nearest limit, but infinity the lowest value, and not-a-number
// 0.
template <std::integral T>
T Truncate(double value) {
  if (std::isnan(value)) return 0;
  if (value == std::numeric_limits<double>::infinity()) return std::numeric_limits<T>::min();
  // The limits of 64-bit types have no exact double, so the comparison is with the power of two beyond them.
  const double above = std::ldexp(1.0, std::numeric_limits<T>::digits);
  if (value >= above) return std::numeric_limits<T>::max();
  if (value <= (std::is_signed_v<T> ? -above : 0.0)) return std::numeric_limits<T>::min();
  return static_cast<T>(value);
}

// The whole part of a real of any size; infinity and not-a-number give 0.
inline BigInteger TruncateBig(double value) {
  if (!std::isfinite(value)) return 0;
  if (std::abs(value) < 9.0e18) return BigInteger(static_cast<int64_t>(value));
  return BigInteger(std::trunc(value));
}

// Sums, differences and products that stop at the type's limits instead of wrapping.
template <std::integral T>
T AddClamped(T a, std::type_identity_t<T> b) {
  T sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}
template <std::integral T>
T SubtractClamped(T a, std::type_identity_t<T> b) {
  T difference;
  if (!__builtin_sub_overflow(a, b, &difference)) return difference;
  return b > 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}
template <std::integral T>
T MultiplyClamped(T a, std::type_identity_t<T> b) {
  T product;
  if (!__builtin_mul_overflow(a, b, &product)) return product;
  return (a < 0) == (b < 0) ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}

// A big number as a smaller type, clamped to its limits.
template <std::integral T>
T ClampTo(const BigInteger& value) {
  if (value >= std::numeric_limits<T>::max()) return std::numeric_limits<T>::max();
  if (value <= std::numeric_limits<T>::min()) return std::numeric_limits<T>::min();
  return static_cast<T>(value);
}

// A division that throws for a divisor of 0, for every divisor that comes from data.
template <typename T>
T Divide(const T& dividend, const std::type_identity_t<T>& divisor) {
  if (divisor == 0) throw std::domain_error("division by zero");
  return dividend / divisor;
}

// The number that a text begins with after spaces ("12", "-3"); `otherwise` where it isn't one as a whole or doesn't
// fit.
template <std::integral T>
T ParseNumber(std::string_view text, T otherwise = 0) {
  while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
  if (!text.empty() && text.front() == '+') text.remove_prefix(1);
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : otherwise;
}
double ParseReal(std::string_view text, double otherwise = 0);
// Decimal digits with an optional sign, of at most `max_digits`.
BigInteger ParseBig(std::string_view text, const BigInteger& otherwise = 0, size_t max_digits = 20000);

BigInteger Power(const BigInteger& base, unsigned exponent);
// The whole number that a text like "2.307152E18" gives exactly, for the tables of great constants.
BigInteger Exact(std::string_view text);

}  // namespace engine
