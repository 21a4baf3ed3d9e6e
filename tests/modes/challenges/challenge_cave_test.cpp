#include "growth/abilities/ability_rolls.h"
#include "modes/challenges/ladder_fixture.h"
#include "modes/mine/mine_run.h"
#include "player/stats/calculate_manager.h"

using namespace engine;

namespace {

struct ChallengeCaveTest : LadderTest {};

TEST_F(ChallengeCaveTest, ANewPlayerClimbsUntilHeLosesAndKeepsHisBonus) {
  StartInMainScene();
  Challenges().Challenge_CurrentNumber = 38;
  OpenEntry(kChallengeCave);
  EXPECT_TRUE(Shows("39층"));
  Tap("도전하기");
  const BigInteger stones = Held(Reword::커버스톤);
  Win(kChallengeCave);
  EXPECT_TRUE(Shows("도전 동굴 39층"));
  EXPECT_EQ(Held(Reword::커버스톤), stones + Challenges().chanllengeMonsters[38].RewordCount);
  EXPECT_EQ(game.Of<CalculateManager>().Challenge_Gold, 0);

  WaitUntil([&] { return game.IsChangingScene(); });
  Win(kChallengeCave);
  Tap("다음 층 도전");
  MeetTheBoss(kChallengeCave);
  EndTheTime();
  EXPECT_EQ(TopPopup(), "실패팝업");
  KillAndRestart();
  EXPECT_EQ(Challenges().Challenge_CurrentNumber, 40);
  EXPECT_EQ(game.Of<CalculateManager>().Challenge_Gold, 20);
}

TEST_F(ChallengeCaveTest, TheBonusFollowsItsBands) {
  const int rows[][3]{{79, 20, 0}, {80, 20, 20}, {599, 270, 270}, {600, 300, 300}, {799, 390, 390}, {5000, 400, 400}};
  for (const auto& [floors, gold, exp] : rows) {
    Challenges().Challenge_CurrentNumber = floors;
    EXPECT_EQ(game.Of<CalculateManager>().Challenge_Gold, gold) << floors;
    EXPECT_EQ(game.Of<CalculateManager>().challenge_Exp, exp) << floors;
  }
}

struct MineRunTest : LadderTest {};

TEST_F(MineRunTest, TheLastFloorPaysAndLeadsNowhere) {
  StartInMainScene(PlayerKind::Late);
  const int last = kMineRun.floors() - 1;
  kMineRun.floor() = last;
  OpenEntry(kMineRun);
  Tap("도전하기");
  const BigInteger crystals = Held(Reword::크리스탈);
  Win(kMineRun);
  EXPECT_EQ(Held(Reword::크리스탈), crystals + 50 * last - 10'000);
  EXPECT_TRUE(ShowsPart("자동으로 이동합니다")) << "no next fight is promised";
  Tap("다음 층 도전");
  EXPECT_TRUE(Told(InfoType::보스최고층도달));
  WaitUntil([&] { return game.IsChangingScene(); });
  Arrive("MainScene");

  KillAndRestart();
  OpenEntry(kMineRun);
  Tap("도전하기");
  EXPECT_TRUE(Told(InfoType::보스최고층도달));
  EXPECT_FALSE(game.IsChangingScene());
}

TEST_F(MineRunTest, AnAbilityThatWeakensHimThereAsksBeforeHeEnters) {
  StartInMainScene(PlayerKind::Late);
  ASSERT_TRUE(ApplyPreset(2).Run());  // its last line lowers the damage in the mine
  OpenEntry(kMineRun);
  Tap("도전하기");
  Tap("취소");
  EXPECT_FALSE(game.IsChangingScene());
  Tap("도전하기");
  Tap("확인");
  Win(kMineRun);
  EXPECT_TRUE(ShowsPart("자동으로 도전합니다"));
}

TEST_F(MineRunTest, TheGolemHealsEverMoreAndWearsArmourDown) {
  StartInMainScene();
  Spar(kMineRun);
  const BigInteger thousandth = boss().MaxHealth / 1000;
  boss().Health = 500 * thousandth + thousandth / 2;
  Wait(10.5);
  EXPECT_EQ(*boss().Health / thousandth, 500 + 20 + 25);
  EXPECT_EQ(hero().armor, -25);
  EXPECT_EQ(hero().magicArmor, -25);
}

}  // namespace
