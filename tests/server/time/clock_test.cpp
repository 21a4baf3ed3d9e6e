#include <gtest/gtest.h>

#include "server/game_clock.h"

namespace {

using engine::ServerTime;

TEST(ServerClock, NextMidnightsComeAfterNow) {
  struct Case {
    ServerTime now, day, monday, month;
  };
  const Case cases[] = {
      {{2026, 1, 31, 23, 59, 59}, {2026, 2, 1}, {2026, 2, 2}, {2026, 2, 1}},
      {{2026, 2, 1}, {2026, 2, 2}, {2026, 2, 2}, {2026, 3, 1}},  // a Sunday
      {{2026, 2, 2}, {2026, 2, 3}, {2026, 2, 9}, {2026, 3, 1}},  // a Monday
      {{2026, 12, 30, 12}, {2026, 12, 31}, {2027, 1, 4}, {2027, 1, 1}},
      {{}, {1, 1, 2}, {1, 1, 8}, {1, 2, 1}},  // before the server's first answer
  };
  GameManager game;
  for (const Case& c : cases) {
    game.Of<GameClock>().time = c.now;
    EXPECT_EQ(NextMidnight(), c.day) << c.now.ToText();
    EXPECT_EQ(NextMonday(), c.monday) << c.now.ToText();
    EXPECT_EQ(NextMonth(), c.month) << c.now.ToText();
  }
}

TEST(ServerClock, TellsTheHotTime) {
  const std::pair<ServerTime, bool> cases[] = {
      {{2026, 3, 6, 19, 59, 59}, false},  // a Friday
      {{2026, 3, 6, 20}, true},          {{2026, 3, 6, 22}, true}, {{2026, 3, 6, 22, 0, 1}, false},
      {{2026, 3, 7, 17, 59, 59}, false}, {{2026, 3, 7, 18}, true}, {{2026, 3, 8, 18}, true},
  };
  GameManager game;
  for (const auto& [now, hot] : cases) {
    game.Of<GameClock>().time = now;
    EXPECT_EQ(game.Of<GameClock>().is_hot_time, hot) << now.ToText();
  }
}

}  // namespace
