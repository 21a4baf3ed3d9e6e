#include "battle/close_calls.h"

#include "battle/monsters/monster.h"
#include "shell/texts_of.h"

static constexpr TextsOf Say{"실패팝업"};

std::string WhatIsLeft(const Monster& boss) { return Say("남은HP", boss.PercentLeft()); }

std::string HowNarrowly(float seconds_left) {
  constexpr float kNarrow = 3, kLeast = 0.1f;  // as they are told
  return seconds_left < kNarrow ? Say("신승", std::max(seconds_left, kLeast)) : "";
}
