#include "engine/widgets/by_hand.h"
#include "game_test.h"
#include "shell/menu_icon.h"
#include "shell/on_top.h"
#include "stand/restless.h"

// A hand that chance leads has a life for each seed. Whatever it has done, nothing may have failed, and a player finds
// back to the main scene. `WAYBLADE_LIVES=317 ./test -R '*RandomHandTest*/317'` plays the life 317 again, and
// `./dev kill` many of them.
namespace {

using namespace engine;

class RandomHandTest : public GameTest, public testing::WithParamInterface<int> {
 protected:
  void OpenAnything() {
    static const std::set<std::string> kNoWayBack{"Error", "업데이트체크"};
    static const std::vector<std::string> kScreens = ScreenNames();
    const Template& made = Template::Of(chance.Pick(kScreens));
    if (made.GetKind() != Template::Kind::Popup || kNoWayBack.contains(made.Name())) return;
    const ByHand hand;
    OpenTemplate(made);
  }

  bool IsHome() {
    Frames(2);  // a key may have waited for the end of a fade
    const MainTabs* tabs = world.Find<MainTabs>();
    return world.SceneName() == "MainScene" && !game.IsChangingScene() && tabs && IsInSight(tabs->object());
  }
  // Escape leads there. He is asked only whether to give up a run.
  void GoHome() {
    constexpr int kPresses = 60;
    constexpr double kHold = 1.5;  // as the power saver asks
    world.touch.Cancel();
    for (int press = 0; !IsHome(); ++press) {
      ASSERT_LT(press, kPresses) << "he is lost in " << world.SceneName() << ", " << TopPopup();
      if (TopPopup() == "콘텐츠나가기") Tap("나가기");
      for (const bool held : {false, true, false}) {
        world.touch.back_held = held;
        Wait(held ? kHold : 0.5);
      }
    }
  }

  Random chance{static_cast<uint64_t>(GetParam())};
};

TEST_P(RandomHandTest, LeavesAWayBack) {
  constexpr int kDeeds = 400;
  std::cerr << "life " << GetParam() << '\n';  // a crash would tell nothing
  StartInMainScene(GetParam() % 2 == 0 ? PlayerKind::New : PlayerKind::Late);
  for (int deed = 0; deed < kDeeds; ++deed) {
    if (chance.Happens(25) && !game.IsChangingScene()) OpenAnything();
    DoAnything(*this, chance);
    if (chance.Happens(0.3)) Sleep(3600);
    if (chance.Happens(0.3)) KillAndRestart(chance.Range(0., 20.));
  }
  GoHome();
  const double time = world.GameTime();
  Tap("콘텐츠정보창");
  EXPECT_EQ(TopPopup(), "콘텐츠정보창");
  EXPECT_GT(world.GameTime(), time);
}
INSTANTIATE_TEST_SUITE_P(Lives, RandomHandTest, testing::Range(1, LivesOr(8) + 1), testing::PrintToStringParamName());

}  // namespace
