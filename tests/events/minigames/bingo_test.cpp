#include "events/minigames/bingo/bingo.h"

#include "events/minigames/bingo/bingo_rules.h"
#include "events/minigames/fixture.h"

namespace {

using namespace engine;

using BingoTest = MinigameTest;

TEST_F(BingoTest, ABingoLineIsClaimedOnce) {
  Visit("빙고", 5 * 1200 + 1000);
  EXPECT_FALSE(선택개방(kBingoCentre) || 선택개방({}) || 라인별보상(6));
  for (const char* cell : {"2", "7", "12", "17", "22"}) {
    Tap(cell);
    Tap("선택 개방");
  }
  const _Reword_Item prize = game.Of<Bingo>().Bingo_rewardList[6];
  const BigInteger before = Held(prize.reword);
  Tap("line 7");
  Tap("line 7");
  EXPECT_EQ(Held(prize.reword), before + prize.Count);
  EXPECT_FALSE(빙고판초기화());

  Kill();
  SignIn();
  EXPECT_EQ(game.Of<Bingo>().Bingo_RewardCheckList[6], 1);
  game.Of<Bingo>().Bingo_ClearList.fill(1);
  game.Of<Bingo>().Bingo_ClearList[kBingoCentre] = 0;
  EXPECT_EQ(랜덤개방()->cell, kBingoCentre);
  EXPECT_FALSE(빙고판초기화()) << "lines wait";
  game.Of<Bingo>().Bingo_RewardCheckList.fill(1);
  EXPECT_TRUE(빙고판초기화());
  EXPECT_FALSE(IsLineComplete(6));
}

}  // namespace
