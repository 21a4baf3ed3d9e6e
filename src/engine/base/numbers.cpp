/*
 * Reads reals and big whole numbers from text, giving a fallback instead of throwing where the
 * text is malformed. Scientific notation is rewritten as plain digits, which then take the same
 * path as other big numbers.
 */
#include "engine/base/numbers.h"

namespace engine {

double ParseReal(std::string_view text, double otherwise) {
  while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
  // `from_chars` takes a minus but no plus.
  if (!text.empty() && text.front() == '+') text.remove_prefix(1);
  double value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : otherwise;
}

BigInteger ParseBig(std::string_view text, const BigInteger& otherwise, size_t max_digits) {
  const bool negative = text.starts_with('-');
  std::string_view digits = text.substr(negative || text.starts_with('+') ? 1 : 0);
  // Leading zeros count towards `max_digits`, since they are removed only later.
  if (digits.empty() || digits.size() > max_digits) return otherwise;
  if (!std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; })) return otherwise;
  // One digit is always kept, so "000" becomes "0" and not an empty text.
  digits.remove_prefix(std::min(digits.find_first_not_of('0'), digits.size() - 1));  // a leading 0 would mean octal
  const BigInteger value{std::string(digits)};
  return negative ? BigInteger(-value) : value;
}

BigInteger Power(const BigInteger& base, unsigned exponent) { return boost::multiprecision::pow(base, exponent); }

BigInteger Exact(std::string_view text) {
  const size_t end = std::min(text.find('E'), text.size());
  const std::string_view mantissa = text.substr(0, end);
  const size_t point = std::min(mantissa.find('.'), end);
  std::string digits(mantissa.substr(0, point));
  size_t zeros = end < text.size() ? ParseNumber<size_t>(text.substr(end + 1)) : 0;
  if (point < end) {
    digits += mantissa.substr(point + 1);
    // Decimals that moved into the digits use up the exponent: "2.307152E18" has 6, so 12 zeros
    // follow 2307152. The exponent must be at least the number of decimals.
    zeros -= end - point - 1;
  }
  return ParseBig(digits.append(zeros, '0'));
}

}  // namespace engine
