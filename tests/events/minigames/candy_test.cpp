#include "events/minigames/candy/candy_basket.h"
#include "events/minigames/candy/candy_rules.h"
#include "events/minigames/fixture.h"
#include "server/tables/table.h"

namespace {

using namespace engine;

using CandyTest = MinigameTest;

TEST_F(CandyTest, ThreeCandiesADayAddUpWithinAWeek) {
  Visit("사탕 바구니");
  using enum CandyBasket::CandyBasket_RewardType;
  game.Of<CandyBasket>().CandyBasket_Items = {{{스피넬, 199}, {스피넬, 200}, {스피넬, 599}}};
  const BigInteger before = Held(Reword::스피넬);
  EXPECT_FALSE(ClaimCandies({0, 0, 1}));
  for (const char* label : {"candy 1", "candy 4", "candy 2", "candy 3", "candy 4", "보상 받기"}) Tap(label);
  Tap("확인");
  EXPECT_EQ(Held(Reword::스피넬), before + 72000 + 57600 + 7200);
  EXPECT_EQ(kCandyRanking.OwnScore(), 998);
  EXPECT_FALSE(ClaimCandies({0, 1, 2}) || DrawCandyBasket());

  for (const auto& [days, total] : {std::pair{1, 998 + 300}, {6, 300}}) {
    KillAndRestart(days * 24);
    ASSERT_TRUE(OpenCandyBasket());
    game.Of<CandyBasket>().CandyBasket_Items.fill({스피넬, 100});
    EXPECT_TRUE(ClaimCandies({0, 1, 2}));
    EXPECT_EQ(kCandyRanking.OwnScore(), total);
  }
}

TEST_F(CandyTest, ABasketThatRestsSendsHimBackToTheHub) {
  SignIn();
  game.Of<GameClock>().time = Now().Date().AddHours(4);  // on a Monday
  Visit("사탕 바구니");
  EXPECT_EQ(TopPopup(), "RaduLand_Info");
  EXPECT_EQ(PopupManager::Count(), 2);
}

TEST_F(CandyTest, TheNextBasketComesWhileHeWaits) {
  Visit("사탕 바구니");
  Tap("보상 받기");
  EXPECT_EQ(Notice(), "사탕을 3개 골라 주세요.") << "without a question first";
  for (const char* label : {"candy 1", "candy 2", "candy 3", "보상 받기", "확인", "×"}) Tap(label);
  EXPECT_TRUE(Shows("오늘은 이미 사탕을 받았습니다."));
  clock.Advance(12 * 3600);
  WaitUntil([&] { return ShowsPart("3개를 고르세요"); }, 70);
  EXPECT_TRUE(ClaimCandies({0, 1, 2}));
}

TEST_F(CandyTest, ItsPointsArePostedLater) {
  ExpectPostedLater(kCandyRanking, 300, [this] {
    ASSERT_TRUE(OpenCandyBasket());
    game.Of<CandyBasket>().CandyBasket_Items.fill({CandyBasket::CandyBasket_RewardType::스피넬, 100});
    EXPECT_TRUE(ClaimCandies({0, 1, 2}));
  });
}

TEST_F(CandyTest, ItsRankingCanBeRead) { ExpectLegiblePanels(kCandy, {"랭킹"}); }

TEST_F(CandyTest, CandyScoresOfTheFirstVersionAreDropped) {
  game.Of<GameClock>().time = ServerTime(2026, 12, 26, 10, 30);
  const Table& table = Table::Of("CandyBasket_1");
  const Json old{{"CandyBasket_Items", R"([{"ItemType":2,"Score":345}])"}, {"CandyBasket_RankingScore", 900}};
  EXPECT_TRUE(table.Read(old)) << "to be saved at once";
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_RankingScore, 0);
  EXPECT_TRUE(game.Of<CandyBasket>().CandyBasket_Initialization);
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_InitTime, ServerTime(2026, 12, 26));
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_Items[0].Score, 345);

  game.Of<CandyBasket>().CandyBasket_RankingScore = 50;
  EXPECT_FALSE(table.Read(table.Write()));
  EXPECT_EQ(game.Of<CandyBasket>().CandyBasket_RankingScore, 50);
}

}  // namespace
