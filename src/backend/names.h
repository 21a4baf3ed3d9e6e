#pragma once
#include "prelude.h"

// What the game and the service must agree on about players' names.
namespace backend {

constexpr int kLongestNickname = 12;  // letters

// Digits, Latin letters and whole Hangul syllables: none that is invisible, or looks like one of another script.
bool HasOnlyLetters(std::string_view name);
// Tells whether a name holds a word, however that is written: "ADM1N" and "admin" have the same.
std::string PlainLetters(std::string_view name);
// Names that a player can't tell apart have the same.
std::string LookOf(std::string_view name);

}  // namespace backend
