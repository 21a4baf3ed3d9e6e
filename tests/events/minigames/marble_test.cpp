#include "events/minigames/fixture.h"
#include "events/minigames/marble/marble_board.h"
#include "events/minigames/marble/marble_rules.h"

namespace {

using namespace engine;

using MarbleTest = MinigameTest;

TEST_F(MarbleTest, ALapIsWalkedAndARollCountsOnceThoughTheGameIsKilled) {
  Visit("라두 마블", 0, 800);
  Play("RaduMarble");
  game.Of<MarbleBoard>().MarbleCount = 29;
  Tap("굴리기");
  WaitForPopup("마블완주");
  Tap("확인");
  Tap("굴리기");
  const auto rolled = std::pair(game.Of<MarbleBoard>().MarbleCount, *game.Of<MarbleBoard>().Event_Dice_Count);
  ASSERT_GT(rolled.first, 0);
  Kill();
  SignIn();
  EXPECT_EQ(std::pair(game.Of<MarbleBoard>().MarbleCount, *game.Of<MarbleBoard>().Event_Dice_Count), rolled);
  EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 1);
}

TEST_F(MarbleTest, AHeldButtonGoesOnRolling) {
  Visit("라두 마블", 0, 20'000);
  Play("RaduMarble");
  Tap("굴리기", 15 * 60);
  EXPECT_LE(game.Of<MarbleBoard>().Event_Dice_Count, 20'000 - 2 * 400);
}

TEST_F(MarbleTest, RollsPayByTheRules) {
  Give(0, 400);
  PrepareMarbleBoard();
  game.Of<MarbleBoard>().MarbleCount = 19;
  EXPECT_TRUE(RollTheDice(3, 3));
  EXPECT_EQ(RollTheDice(4, 3)->path, std::vector({26, 27, 28, 29, 0}));
  EXPECT_EQ(game.Of<MarbleBoard>().Event_Dice_Count, 40) << "doubles are free, and two steps come back";
  EXPECT_EQ(Held(Reword::이벤트재화), 10000);
  EXPECT_FALSE(RollTheDice(1, 1));

  Give(0, 400);
  game.Of<MarbleBoard>().칸별메서드정보[2] = MarbleMethod::앞으로2칸;
  game.Of<MarbleBoard>().칸별메서드정보[4] = MarbleMethod::뒤로1칸;
  EXPECT_EQ(RollTheDice(1, 1)->path, std::vector({1, 2, 3, 4, 3}));
  game.Of<MarbleBoard>().칸별메서드정보[5] = MarbleMethod::앞으로1칸;
  game.Of<MarbleBoard>().칸별메서드정보[6] = MarbleMethod::뒤로1칸;
  EXPECT_EQ(RollTheDice(1, 1)->path, std::vector({4, 5})) << "an endless board is replaced";
}

TEST_F(MarbleTest, ANewMonthBeginsWithoutLaps) {
  Give(0);
  game.Of<MarbleBoard>().FinishesCount = 9;
  NextMonth();
  EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 0);
}

}  // namespace
