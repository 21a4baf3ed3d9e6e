#include "events/minigames/fixture.h"
#include "events/minigames/slimes/slime_scene.h"

namespace {

using namespace engine;

using Falling = SlimeEvasionManager::아이템종류;
using SlimesTest = MinigameTest;

TEST_F(SlimesTest, NoSlimePassesThroughTheHero) {
  for (const float step : {1 / 60.f, 0.2f}) {
    SlimeEvasionManager run(0);
    run.TotalScore = 1;
    run.items = {{Falling::일반슬라임, 1, 1.73f}, {Falling::황금슬라임, 0, 2.4f}, {Falling::날쌘슬라임, 0, 0.3f}};
    for (float time = 0; time < 0.45f; time += step) run.Step(step, 0);
    EXPECT_TRUE(run.isDeathEvent);
    EXPECT_EQ(run.TotalScore, 14) << "11 and a fifth, rounded up";
  }
}

TEST_F(SlimesTest, SlimesAreDodgedByThePadsAndGoodsCaught) {
  Visit("슬라임 피하기", 100);
  Play("SlimeEvasion");
  SlimeScene& scene = *world.Find<SlimeScene>();
  world.touch.Press({100, 900});
  Wait(1);
  EXPECT_EQ(scene.hero->X(), -SlimeEvasionManager::kField);
  world.touch.Move({600, 900});
  Wait(0.5);
  world.touch.Release({600, 100});
  Wait(2);
  EXPECT_NEAR(scene.hero->X(), -0.5, 0.2);

  const BigInteger before = Held(Reword::영혼석);
  scene.run.items = {{Falling::영혼석, scene.hero->X(), 1.3f}, {Falling::일반슬라임, scene.hero->X(), 1}};
  WaitForPopup("슬라임피하기결과");
  EXPECT_EQ(Held(Reword::영혼석), before + 350);
  EXPECT_EQ(kSlimeRanking.OwnScore(), 50);
  EXPECT_TRUE(ShowsPart("현재 1위") && Shows("60만")) << "what the rank is worth";
}

TEST_F(SlimesTest, AScoreIsPostedLater) {
  ExpectPostedLater(kSlimeRanking, 70, [this] {
    CutOff();
    SlimeEvasionManager run(0);
    run.TotalScore = 70;
    EXPECT_EQ(run.Finish(), GameRanking::Posted::Failed);
  });
}

TEST_F(SlimesTest, ARunLeftBeforeItsEndHasCostItsEntryAndPostsNothing) {
  Visit("슬라임 피하기", 100);
  Play("SlimeEvasion");
  world.Find<SlimeScene>()->run.TotalScore = 70;
  Quit();
  SignIn();
  EXPECT_EQ(EventCoins(), 0);
  EXPECT_EQ(kSlimeRanking.OwnScore(), 0);
}

TEST_F(SlimesTest, ItsSidePanelCanBeRead) { ExpectLegiblePanels(kSlimeEvasion, {"혜택"}); }

}  // namespace
