#include "game_test.h"
#include "shell/tabs.h"

namespace {

using AmountsTest = GameTest;

TEST_F(AmountsTest, TheChosenAmountOutlastsTheGame) {
  StartInMainScene();
  const auto open = [&]() -> Info_Counting& {
    StopTheFight();
    if (!world.Find<Info_Counting>()) Tap("능력치상점");
    Frames(2);
    return *world.Find<Info_Counting>();
  };
  EXPECT_EQ(open().Get_ChangeNum(), 1);
  Tap("+50");
  KillAndRestart();
  EXPECT_EQ(open().Get_ChangeNum(), 50);
}

}  // namespace
