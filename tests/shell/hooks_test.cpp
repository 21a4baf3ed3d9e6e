#include "shell/hooks.h"

#include "game_test.h"
#include "player/player_info.h"
#include "player/techniques.h"

namespace {

using HooksTest = GameTest;

TEST_F(HooksTest, AfterTheLoadComeSlotsThenPlay) {
  static std::string calls;
  static const AfterLoad play([] { calls += IsInPlay() ? "play" : "too early"; });
  static const SlotsAfterLoad slots([] { calls = RowId("Quest").empty() ? "before the last table, " : "slots, "; });
  SignIn();
  EXPECT_EQ(calls, "slots, play");
}

TEST_F(HooksTest, AnotherSwordMayBeSelectedOnceTheSceneHasChanged) {
  SignIn();
  game.Of<PlayerInfo>().Is_Swordsmanship_selected = true;
  game.InStartFadeAnim("MainScene");
  Wait(3);
  EXPECT_TRUE(game.Of<PlayerInfo>().Is_Swordsmanship_selected);
  Wait(2);
  EXPECT_FALSE(game.Of<PlayerInfo>().Is_Swordsmanship_selected);
}

}  // namespace
