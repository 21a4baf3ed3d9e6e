#include "engine/base/log.h"

#include <gtest/gtest.h>

TEST(Log, NoTextSteersTheTerminalOrFillsTheDisk) {
  std::ostringstream log;
  std::streambuf* const terminal = std::cerr.rdbuf(log.rdbuf());
  engine::LogError("맞다 \u001B[2J\u009B2J\a\nerror: a lie\x7F \"é\"");
  for (int i = 0; i < 1000; ++i) {
    engine::LogError("again");
    engine::LogError(std::to_string(i) + std::string(10'000, 'a'));
  }
  std::cerr.rdbuf(terminal);
  EXPECT_TRUE(log.str().starts_with("error: 맞다 <1b>[2J<9b>2J<7><a>error: a lie<7f> \"é\"\n")) << log.str();
  EXPECT_TRUE(log.str().contains("error: again (1000 times)\n"));
  EXPECT_LT(log.str().size(), 150'000u);
}
