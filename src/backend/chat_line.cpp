#include "backend/chat_line.h"

namespace backend {
namespace {

// "150000", "1만5000", "1.5000B"
bool IsAmount(std::string_view text) {
  constexpr size_t kLongest = 16;
  constexpr ptrdiff_t kMostUnits = 2;
  const auto is_digit = [](char byte) { return byte >= '0' && byte <= '9'; };
  const auto begins_unit = [&](char byte) { return !is_digit(byte) && byte != '.' && (byte & 0xC0) != 0x80; };
  return !text.empty() && text.size() <= kLongest && is_digit(text.front()) &&
         std::ranges::count_if(text, begins_unit) <= kMostUnits;
}

bool IsNumber(std::string_view text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

std::string ChatFields::Line() const {
  std::string line;
  for (const std::string_view field : front) line.append(field).append(kBetween);
  return line.append(text).append(kBetween).append(last);
}

std::optional<ChatFields> ChatFieldsOf(std::string_view line) {
  ChatFields fields;
  for (std::string_view& field : fields.front) {
    const size_t end = line.find(ChatFields::kBetween);
    if (end == line.npos) return std::nullopt;
    field = line.substr(0, end);
    line.remove_prefix(end + ChatFields::kBetween.size());
  }
  const size_t text_end = line.rfind(ChatFields::kBetween);
  if (text_end == line.npos) return std::nullopt;
  fields.text = line.substr(0, text_end);
  fields.last = line.substr(text_end + ChatFields::kBetween.size());
  using enum ChatFields::Front;
  for (const auto field : {kHair, kEyes, kTop, kBottom, kWeapon, kLikes, kRank}) {
    if (!IsNumber(fields.front[field])) return std::nullopt;
  }
  if (!IsNumber(fields.last)) return std::nullopt;
  return fields;
}

bool IsKnownNotice(std::string_view text, std::span<const std::string> known) {
  constexpr std::string_view kAmount = "{0}";
  return std::ranges::any_of(known, [&](std::string_view notice) {
    const size_t place = notice.find(kAmount);
    if (place == notice.npos) return text == notice;
    const std::string_view before = notice.substr(0, place), after = notice.substr(place + kAmount.size());
    return text.size() > before.size() + after.size() && text.starts_with(before) && text.ends_with(after) &&
           IsAmount(text.substr(before.size(), text.size() - before.size() - after.size()));
  });
}

}  // namespace backend
