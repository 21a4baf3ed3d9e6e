#include "modes/challenges/challenge_rankings.h"

#include "battle/stage/stage.h"
#include "game_test.h"
#include "modes/challenges/challenge_stage.h"
#include "player/stats/calculate_manager.h"

using namespace engine;

namespace {

struct ChallengeRankingsTest : GameTest {
  int64_t Score(const std::string& ranking) {
    const backend::Answer own = Service().Call(backend::OwnRank(ranking));
    return own.Success() ? own.Rows()[0].at("score").get<int64_t>() : 0;
  }
};

TEST_F(ChallengeRankingsTest, AScoreIsTheFloorAndTheTimeLeft) {
  const std::tuple<int, float, int64_t> rows[]{
      {12, 37.456f, 123'746}, {3, 5.5f, 30'550}, {1, 0.004f, 10'000}, {7, 59.996f, 76'000}};
  for (const auto& [floor, left, score] : rows) EXPECT_EQ(CurrentFloor_Plus_Time(floor, left), score);
}

TEST_F(ChallengeRankingsTest, ATowerClearOpensTheNextFloorAlsoWhenItsPostIsRefused) {
  SignIn();
  Challenges().TestTower_CurrentFloor = 19;
  EXPECT_EQ(TestTower_DataSave(5.25f), Upload::Done);
  EXPECT_EQ(Challenges().TestTower_ClearTime, "54.75");
  Challenges().TestTower_CurrentFloor = 18;
  EXPECT_EQ(TestTower_DataSave(50), Upload::BelowBest);
  Challenges().TestTower_CurrentFloor = 24;
  CutOff();
  EXPECT_EQ(TestTower_DataSave(1), Upload::Later);
  RefuseNothing();

  KillAndRestart();
  Frames(2);
  EXPECT_EQ(Score(kTestTowerRanking), 250'100);
  EXPECT_EQ(Challenges().시험의탑_CurrentRank, 1);
  EXPECT_EQ(Challenges().TestTower_BestFloor, 250'100);
  Challenges().TestTower_ClearFloors.resize(4);
  EXPECT_EQ(Challenges().TestTower_ClearFloors, (std::vector{9, 9, 5, 0}));
}

TEST_F(ChallengeRankingsTest, ThePathRaisesTheExpBonusAndTheSameFloorReplacesItsTime) {
  SignIn();
  Challenges().Swordsman_CurrentFloor = 100;
  Swordsman_DataSave(50);
  Swordsman_DataSave(10);
  EXPECT_EQ(Score(kSwordsmanRanking), 1'011'000);
  EXPECT_EQ(game.Of<CalculateManager>().Swordsman_Exp, 3690);
}

TEST_F(ChallengeRankingsTest, TheWeeksRewardsHaveComeOnMondayMorning) {
  SignIn();
  TestTower_DataSave(30);
  Swordsman_DataSave(30);
  KillAndRestart(7 * 24 - 4);
  const std::string mail = Service().Call(backend::MailList(backend::MailKind::Ranking)).body.dump();
  for (const char* part : {"시험의탑-영원자 보상", "20000", "검사의길 보상", "1300000"}) {
    EXPECT_TRUE(mail.contains(part)) << mail;
  }
}

TEST_F(ChallengeRankingsTest, TheStageIsPostedButOnMondayMorningAndKeepsTheGoldCavesDamage) {
  SignIn();
  game.Of<Stage>().current_Stage = 77;
  game.Of<Stage>().GD_Maxdamage = Power(10, 40);
  game.Of<GameClock>().time.Quiet(ServerTime(2026, 3, 2, 8, 59, 59));
  Stage_DataSave();
  EXPECT_EQ(Score(kStageRanking), 1) << "as he came in";
  game.Of<GameClock>().time.Quiet(ServerTime(2026, 3, 2, 9));
  Stage_DataSave();
  EXPECT_EQ(Score(kStageRanking), 77);

  KillAndRestart(7 * 24);
  EXPECT_EQ(game.Of<Stage>().GD_Maxdamage, Power(10, 40));
  EXPECT_EQ(Score(kStageRanking), 77) << "in the new week, too";
  const std::string mail = Service().Call(backend::MailList(backend::MailKind::Ranking)).body.dump();
  EXPECT_TRUE(mail.contains("스테이지 보상") && mail.contains("300000")) << mail;
}

}  // namespace
