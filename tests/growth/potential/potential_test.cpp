#include "growth/potential/potential.h"

#include "backend/backend.h"
#include "game_test.h"
#include "growth/potential/potential_actions.h"
#include "growth/relics/relics.h"
#include "modes/challenges/challenge_stage.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/chart.h"

namespace {

using namespace engine;

class PotentialTest : public GameTest {
 protected:
  PotentialTest() {
    LoadChartsDirectly();
    BeginPlay();
  }

  Potential& potential = game.Of<Potential>();
};

TEST_F(PotentialTest, FollowsItsStepTable) {
  const CalculateManager& slots = game.Of<CalculateManager>();
  potential.잠재능력각성정보들 = {{10, 20, 30, 40, 50}, {11, 21, 31, 41, 51}, {12, 22, 32, 42, 52}};
  potential.잠재능력각성단계 = 1;
  EXPECT_EQ(slots.potential_TotalDamage, 11);
  EXPECT_EQ(potential.잠재능력강화종합_각성조건(), 41);
  potential.잠재능력각성단계 = 2;
  EXPECT_EQ(slots.potential_PureHP, 44);
  EXPECT_TRUE(potential.잠재능력최대각성());
  EXPECT_EQ(potential.보유시험의탑메달_각성조건(), std::numeric_limits<int>::max());
  potential.잠재능력_강화단계들[4] = 7;
  EXPECT_EQ(slots.potential_최종무기치명타피해량, 7 * 180);
  EXPECT_EQ(potential.잠재능력강화총합(), 7);

  const struct {
    int level, medals, debris;
  } costs[] = {{0, 50, 2}, {14, 78, 2}, {15, 80, 3}, {30, 110, 4}, {120, 290, 10}, {500, 1'050, 10}};
  for (const auto& cost : costs) {
    EXPECT_EQ(Potential::강화당_시험의탑메달(cost.level), cost.medals);
    EXPECT_EQ(Potential::강화당_잔해가공품(cost.level), cost.debris);
  }
}

TEST_F(PotentialTest, IsReinforcedAndAwakened) {
  potential.잠재능력각성정보들 = {{1, 1, 100, 1, 10}, {2, 2, 200, 2, 20}};
  game.Of<ChallengeStage>().TestTower_Medal = 150;
  game.Of<Relics>().Artifacts = 2;
  Object& popup = Open("잠재능력");
  Tap(popup, "각성하기");
  EXPECT_EQ(potential.잠재능력각성단계, 0) << "the levels are missing";
  Tap(popup, "강화");
  EXPECT_EQ(potential.잠재능력_강화단계들[0], 1);
  EXPECT_EQ(game.Of<ChallengeStage>().TestTower_Medal, 100);
  EXPECT_EQ(game.Of<Relics>().Artifacts, 0);
  Tap(popup, "강화");
  EXPECT_EQ(potential.잠재능력_강화단계들[0], 1) << "it can't be paid";
  Tap(popup, "각성하기");
  EXPECT_EQ(potential.잠재능력각성단계, 1);
  EXPECT_EQ(game.Of<ChallengeStage>().TestTower_Medal, 0);
  EXPECT_FALSE(Shows("각성하기")) << "that was the last";
  EXPECT_TRUE(Shows("강화 합계 1 / -"));
  EXPECT_FALSE(PotentialAwakening().Run());
}

TEST_F(PotentialTest, ShowsWhatTheHeroGetsFromItsAwakenings) {
  potential.잠재능력각성정보들 = {{}, {.TotalDamage = 10}, {.TotalDamage = 30}, {.TotalDamage = 50}};
  potential.잠재능력각성단계 = 2;
  ASSERT_EQ(game.Of<CalculateManager>().potential_TotalDamage, 60);
  Open("잠재능력");
  EXPECT_TRUE(ShowsPart("+60%"));
  EXPECT_TRUE(ShowsPart("+150%")) << "with the next";
}

TEST_F(PotentialTest, IsLoggedOnEnteringAndLeaving) {
  SignIn();
  potential.잠재능력_강화단계들[6] = 3;
  Open("잠재능력");
  PopupManager::Close_PopUp();
  Frames(2);
  Save();  // with which the logs go
  Frames(1);
  const Json logs = OwnService()->Logs("잠재능력");
  ASSERT_EQ(logs.size(), 2);
  EXPECT_EQ(logs[0]["content"]["입장여부"], "입장");
  EXPECT_EQ(logs[0]["content"]["경험치골드획득량Lv"], 3);
  EXPECT_EQ(logs[1]["content"]["입장여부"], "퇴장");
}

}  // namespace
