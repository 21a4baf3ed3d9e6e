#include "backend/names.h"

namespace backend {
namespace {

char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter; }

// Two letters that look like one.
struct Pair {
  std::string_view two;
  char one;
};
constexpr Pair kPairs[]{{"rn", 'm'}, {"vv", 'w'}, {"cl", 'd'}};

// Letters and digits that look alike have the same.
char Plain(char letter) {
  constexpr std::string_view kWritten = "0134578i", kMeant = "oleastbl";
  const size_t place = kWritten.find(Lower(letter));
  return place == kWritten.npos ? Lower(letter) : kMeant[place];
}

// The bytes at the beginning of the text that read like the word; 0 where they don't.
size_t Reads(std::string_view text, std::string_view word) {
  size_t place = 0;
  for (const char letter : word) {
    const std::string_view rest = text.substr(place);
    if (!rest.empty() && Plain(rest.front()) == Plain(letter)) {
      ++place;
      continue;
    }
    const auto pair = std::ranges::find_if(
        kPairs, [&](const Pair& pair) { return pair.one == letter && rest.starts_with(pair.two); });
    if (pair == std::end(kPairs)) return 0;
    place += pair->two.size();
  }
  return place;
}

// Whether a word may end before this place, and another begin: "Game|Master", "GM|Rowan", "gm|7", "GM|로완".
bool WordsMeet(std::string_view text, size_t place) {
  enum Kind { kSmall, kLarge, kDigit, kSyllable, kOther };
  const auto kind = [&](size_t at) {
    const auto byte = static_cast<unsigned char>(at < text.size() ? text[at] : ' ');
    return std::islower(byte)   ? kSmall
           : std::isupper(byte) ? kLarge
           : std::isdigit(byte) ? kDigit
           : byte >= 0x80       ? kSyllable
                                : kOther;
  };
  if (place == 0 || place == text.size()) return true;
  const Kind before = kind(place - 1), after = kind(place);
  if (before == kLarge) return after == kLarge ? kind(place + 1) == kSmall : after != kSmall;
  return before != after;
}

}  // namespace

bool HasOnlyLetters(std::string_view name) {
  while (!name.empty()) {
    const bool ascii = static_cast<unsigned char>(name[0]) < 0x80;
    const std::string_view letter = name.substr(0, ascii ? 1 : 3);
    if (ascii ? !std::isalnum(static_cast<unsigned char>(name[0])) : letter < "가" || letter > "힣") return false;
    name.remove_prefix(letter.size());
  }
  return true;
}

std::string LookOf(std::string_view name) {
  std::string look;
  for (const char letter : name) {
    if (const auto byte = static_cast<unsigned char>(letter); byte < 0x80 && !std::isalnum(byte)) continue;
    const char small = Lower(letter);
    look += small == '0' ? 'o' : small == '1' || small == 'i' ? 'l' : small;
  }
  for (const Pair& pair : std::span(kPairs).first(2)) {  // looks are stored, so they mustn't change
    for (size_t place = 0; (place = look.find(pair.two, place)) != std::string::npos;)
      look.replace(place, 2, 1, pair.one);
  }
  return look;
}

std::string_view FindWord(std::string_view text, std::string_view listed) {
  const bool begins = listed.starts_with(' '), ends = listed.ends_with(' ');
  const std::string_view word = listed.substr(begins, listed.size() - begins - ends);
  for (size_t place = 0; place < text.size() && !word.empty(); ++place) {
    const size_t length = Reads(text.substr(place), word);
    if (length > 0 && (!begins || WordsMeet(text, place)) && (!ends || WordsMeet(text, place + length))) {
      return text.substr(place, length);
    }
  }
  return {};
}

}  // namespace backend
