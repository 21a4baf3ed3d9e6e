#pragma once
#include "prelude.h"

// What the game and the service must agree on about players' names.
namespace backend {

constexpr int kLongestNickname = 12;  // letters

// Digits, Latin letters and whole Hangul syllables: none that is invisible, or looks like one of another script.
bool HasOnlyLetters(std::string_view name);
// Names that a player can't tell apart have the same. Signs and spaces, which guilds may have, don't count. He can tell
// "5amson" from "Samson" in the game's letters, and "Kim5" should be free where there is a "Kims".
std::string LookOf(std::string_view name);

// Where a text holds a word of a list of the game's rules, however it is written there: "ADM1N" and "adrnin" are
// "admin". A space at an end of the listed word stands for the end of a word in the text, so that " gm" isn't found in
// "Magma", but in "gm7", "RowanGM" and "로완GM". Empty where there is none.
std::string_view FindWord(std::string_view text, std::string_view listed);

}  // namespace backend
