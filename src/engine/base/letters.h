#pragma once
#include "prelude.h"

// The letters of a UTF-8 text, each of which has one byte or more.
namespace engine {

constexpr bool BeginsLetter(char byte) { return (byte & 0xc0) != 0x80; }

inline ptrdiff_t CountLetters(std::string_view text) { return std::ranges::count_if(text, BeginsLetter); }

inline std::string_view FirstLetters(std::string_view text, ptrdiff_t count) {
  const auto begins_one_too_many = [&](char byte) { return BeginsLetter(byte) && --count < 0; };
  return text.substr(0, std::ranges::find_if(text, begins_one_too_many) - text.begin());
}

}  // namespace engine
