#include "backend/names.h"

namespace backend {

bool HasOnlyLetters(std::string_view name) {
  while (!name.empty()) {
    const bool ascii = static_cast<unsigned char>(name[0]) < 0x80;
    const std::string_view letter = name.substr(0, ascii ? 1 : 3);
    if (ascii ? !std::isalnum(static_cast<unsigned char>(name[0])) : letter < "가" || letter > "힣") return false;
    name.remove_prefix(letter.size());
  }
  return true;
}

std::string PlainLetters(std::string_view name) {
  std::string plain;
  for (char letter : name) {
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    plain += letter == '0' ? 'o' : letter == '1' || letter == 'i' ? 'l' : letter;
  }
  return plain;
}

std::string LookOf(std::string_view name) {
  std::string look = PlainLetters(name);
  for (const auto& [two, one] : {std::pair{"rn", "m"}, {"vv", "w"}}) {
    for (size_t place = 0; (place = look.find(two, place)) != std::string::npos;) look.replace(place, 2, one);
  }
  return look;
}

}  // namespace backend
