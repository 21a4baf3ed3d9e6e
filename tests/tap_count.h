#pragma once
#include "game_test.h"

// What a player's day costs him in taps, by what he does.
class TapCount {
 public:
  void Begin(std::string what) { parts_.emplace_back(std::move(what), 0); }
  void operator++() { ++parts_.back().second; }

  void ExpectAtMost(int most) const {
    int sum = 0;
    std::string list;
    for (const auto& [what, count] : parts_) {
      sum += count;
      list += engine::Format("{0}\t{1}\n", count, what);
    }
    EXPECT_LE(sum, most) << list;
  }

 private:
  std::vector<std::pair<std::string, int>> parts_;
};
