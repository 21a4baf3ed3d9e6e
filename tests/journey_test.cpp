#include "battle/stage/stage.h"
#include "home/loading_manager.h"
#include "player/nickname_popup.h"
#include "player/player_info.h"
#include "player/stats/player_stat.h"
#include "server/fixture.h"
#include "shell/local_data.h"

namespace {

using namespace engine;

// A whole first evening: from the title into the fight, a purchase, and the same game again the next day.
class JourneyTest : public ServerTest {
 protected:
  void Until(const std::function<bool()>& reached, double seconds) {
    for (double time = 0; time < seconds && !reached(); time += kFrameTime) run->world.Frame();
    ASSERT_TRUE(reached());
  }
  // Touches the title and waits for the main scene; a new player gives himself a name on the way.
  void Begin() {
    World& world = run->world;
    run->game.Of<LocalData>().Is_Push_First = true;
    world.LoadScene("LoadingScene");
    Frames(3);
    LoadingManager& title = *world.Find<LoadingManager>();
    title.queue = backend::Session::Queue::Polled;
    title.백엔드초기화버튼->Click();
    Frames(5);
    if (NickName_Create* name = world.Find<NickName_Create>()) {
      name->Check->Set(true);
      name->NickNameText->Set("여행자");
      name->Create_Btn->Click();
      name->Final_YesBtn->Click();
    }
    Until([&] { return world.SceneName() == "MainScene" && !run->game.IsChangingScene(); }, 30);
  }
  Button* ButtonWith(std::string_view label) {
    for (Button* button : run->world.FindAll<Button>()) {
      if (button->label && button->label->Get() == label) return button;
    }
    return nullptr;
  }
};

TEST_F(JourneyTest, FindsEverythingAgain) {
  Begin();
  PlayerInfo& player = run->game.Of<PlayerInfo>();
  Until([&] { return player.gold >= 100; }, 60);
  Button* buy = ButtonWith("26");
  ASSERT_TRUE(buy) << "the stat shop is closed";
  buy->Pressed({});
  Frames(5);
  buy->Released(true);
  EXPECT_GE(run->game.Of<PlayerStat>().damage_Level, 1);
  run->game.Of<PlayerStat>().damage_Level = 200;  // after an evening of that
  run->game.Of<Stage>().BossTurn = true;
  Until([&] { return run->game.Of<Stage>().current_Stage == 2; }, 60);

  const int bought = run->game.Of<PlayerStat>().damage_Level, reached = run->game.Of<Stage>().current_Stage;
  const int level = player.swordsmanship_Level;
  const BigInteger gold = player.gold;
  run->data.SaveAndQuit();
  Until([] { return device::QuitAsked(); }, 11);
  device::StayOn();

  Start();
  clock.Advance(3600);
  Begin();
  EXPECT_EQ(run->game.Of<PlayerStat>().damage_Level, bought);
  EXPECT_EQ(run->game.Of<Stage>().current_Stage, reached);
  EXPECT_GE(run->game.Of<PlayerInfo>().swordsmanship_Level, level);
  EXPECT_GE(run->game.Of<PlayerInfo>().gold, gold);
  EXPECT_NEAR(run->data.OfflineTime, 60, 2);
  ASSERT_TRUE(PopupManager::Top());
  EXPECT_EQ(PopupManager::Top()->name, "공지사항");
  for (int closed = 0; closed < 3 && PopupManager::Top(); ++closed) {  // the news and the two boards
    PopupManager::Close_PopUp();
    Frames(15);
  }
  EXPECT_TRUE(run->world.FindName("오프라인보상"));
}

}  // namespace
