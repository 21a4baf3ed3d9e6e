#include "engine/base/format.h"

namespace engine {
namespace {

// A decimal number: its digits, and how many of them stand before the point.
struct Decimal {
  bool negative = false;
  std::string digits;
  int whole = 0;

  // Keeps `decimals` digits after the point, rounding halves away from zero.
  void Round(int decimals) {
    const int keep = whole + decimals;
    if (keep >= static_cast<int>(digits.size())) return;
    const bool up = keep >= 0 && digits[keep] >= '5';
    digits.resize(std::max(keep, 0));
    if (!up) return;
    int i = keep - 1;
    for (; i >= 0 && digits[i] == '9'; --i) digits[i] = '0';
    if (i >= 0) {
      ++digits[i];
    } else {
      digits.insert(digits.begin(), '1');
      ++whole;
    }
  }

  char Digit(int place) const {  // 0 is the first one after the point
    const int i = whole + place;
    return i >= 0 && i < static_cast<int>(digits.size()) ? digits[i] : '0';
  }

  bool IsZero() const {
    return std::ranges::all_of(digits, [](char c) { return c == '0'; });
  }
};

struct NumberPattern {
  int min_whole = 1;
  int min_decimals = 0;
  int max_decimals = 0;
  bool grouped = false;
};

Decimal ToDecimal(std::string_view integer) {
  const bool negative = integer.starts_with('-');
  if (negative) integer.remove_prefix(1);
  return {negative, std::string(integer), static_cast<int>(integer.size())};
}

// Only the digits that a real surely has, so that 0.1f + 0.2f doesn't show its error.
Decimal ToDecimal(double value, int significant) {
  char text[40];
  const char* end =
      std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific, significant - 1).ptr;
  const std::string_view all(text, end);
  const size_t e = all.find('e');
  Decimal decimal{std::signbit(value), std::string(1, all[0]) + std::string(all.substr(2, e - 2))};
  int exponent = 0;
  std::from_chars(all.data() + e + (all[e + 1] == '+' ? 2 : 1), end, exponent);
  decimal.whole = exponent + 1;
  return decimal;
}

std::string Write(Decimal number, const NumberPattern& pattern) {
  number.Round(pattern.max_decimals);
  std::string text;
  if (number.negative && !number.IsZero()) text += '-';
  const int whole = std::max(number.whole, pattern.min_whole);
  for (int left = whole; left > 0; --left) {
    text += number.Digit(-left);
    if (pattern.grouped && left > 1 && left % 3 == 1) text += ',';
  }
  int decimals = pattern.max_decimals;
  while (decimals > pattern.min_decimals && number.Digit(decimals - 1) == '0') --decimals;
  if (decimals > 0) text += '.';
  for (int place = 0; place < decimals; ++place) text += number.Digit(place);
  return text;
}

std::string FormatNumber(const Decimal& number, std::string_view pattern) {
  if (pattern.empty()) {
    return Write(number, {.max_decimals = std::max(0, static_cast<int>(number.digits.size()) - number.whole)});
  }
  if (pattern.front() == 'N') {
    int decimals = 2;
    std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), decimals);
    decimals = std::clamp(decimals, 0, 99);
    return Write(number, {.min_decimals = decimals, .max_decimals = decimals, .grouped = true});
  }
  // What stands before and after the digits is kept.
  const size_t first = std::min(pattern.find_first_of("0#."), pattern.size());
  const size_t last = std::min(pattern.find_first_not_of("0#.,", first), pattern.size());
  const std::string_view places = pattern.substr(first, last - first);
  if (places.empty()) return std::string(pattern);
  const size_t point = std::min(places.find('.'), places.size());
  const std::string_view before = places.substr(0, point);
  const std::string_view after = places.substr(std::min(point + 1, places.size()));
  const NumberPattern parsed{.min_whole = static_cast<int>(std::ranges::count(before, '0')),
                             .min_decimals = static_cast<int>(after.rfind('0') + 1),
                             .max_decimals = static_cast<int>(after.size()),
                             .grouped = before.contains(',')};
  return std::string(pattern.substr(0, first)) + Write(number, parsed) + std::string(pattern.substr(last));
}

std::string FormatReal(double value, int significant, std::string_view pattern) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-∞" : "∞";
  Decimal number = ToDecimal(value, significant);
  if (pattern.empty()) {
    while (number.digits.size() > 1 && number.digits.back() == '0') number.digits.pop_back();
  }
  return FormatNumber(number, pattern);
}

std::string FormatTime(const ServerTime& time, std::string_view pattern) {
  if (pattern.empty()) pattern = "yyyy-MM-dd HH:mm:ss";
  std::string text;
  for (size_t i = 0; i < pattern.size();) {
    const char letter = pattern[i];
    const size_t end = std::min(pattern.find_first_not_of(letter, i), pattern.size());
    const size_t width = end - i;
    int value = -1;
    switch (letter) {
      case 'y':
        value = width > 2 ? time.Year() : time.Year() % 100;
        break;
      case 'M':
        value = time.Month();
        break;
      case 'd':
        value = time.Day();
        break;
      case 'H':
        value = time.Hour();
        break;
      case 'h':
        value = (time.Hour() + 11) % 12 + 1;
        break;
      case 'm':
        value = time.Minute();
        break;
      case 's':
        value = time.Second();
        break;
      case 't':
        text += time.Hour() < 12 ? "AM" : "PM";
        break;
      default:
        text += pattern.substr(i, width);
    }
    if (value >= 0) {
      const std::string digits = std::to_string(value);
      text.append(width - std::min(width, digits.size()), '0').append(digits);
    }
    i = end;
  }
  return text;
}

}  // namespace

std::string FormatValue(const Argument& argument, std::string_view pattern) {
  return std::visit(
      [&]<typename T>(const T& value) -> std::string {
        if constexpr (std::is_same_v<T, std::string>) {
          return value;
        } else if constexpr (std::is_same_v<T, ServerTime>) {
          return FormatTime(value, pattern);
        } else if constexpr (std::is_same_v<T, float>) {
          return FormatReal(value, 7, pattern);
        } else if constexpr (std::is_same_v<T, double>) {
          return FormatReal(value, 15, pattern);
        } else if constexpr (std::is_same_v<T, BigInteger>) {
          return FormatNumber(ToDecimal(value.str()), pattern);
        } else {
          return FormatNumber(ToDecimal(std::to_string(value)), pattern);
        }
      },
      argument);
}

std::string FormatWith(std::string_view pattern, std::span<const Argument> arguments) {
  std::string text;
  text.reserve(pattern.size() + arguments.size() * 8);
  while (!pattern.empty()) {
    const size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
    text += pattern.substr(0, brace);
    pattern.remove_prefix(brace);
    if (pattern.empty()) break;
    if (pattern.size() > 1 && pattern[1] == pattern[0]) {  // a doubled brace means itself
      text += pattern[0];
      pattern.remove_prefix(2);
      continue;
    }
    size_t index = 0;
    const char* const begin = pattern.data() + 1;
    const auto [number_end, error] = std::from_chars(begin, pattern.data() + pattern.size(), index);
    const size_t colon = number_end - pattern.data(), close = pattern.find('}', 1);
    if (pattern[0] == '}' || error != std::errc() || close == std::string_view::npos ||
        (colon != close && pattern[colon] != ':')) {
      text += pattern[0];
      pattern.remove_prefix(1);
      continue;
    }
    if (index < arguments.size()) {
      text += FormatValue(arguments[index], colon == close ? "" : pattern.substr(colon + 1, close - colon - 1));
    }
    pattern.remove_prefix(close + 1);
  }
  return text;
}

}  // namespace engine
