#include "backend/backend.h"
#include "engine/device.h"
#include "events/event.h"
#include "game_test.h"
#include "shell/loading_manager.h"
#include "shell/local_data.h"
#include "shell/nickname_popup.h"
#include "shell/public_library.h"
#include "store/store.h"

namespace {

using namespace engine;

// The way from the title into the game, with a service of its own.
class StartTest : public GameTest {
 protected:
  StartTest() {
    std::filesystem::remove_all(folder);
    device::SetDataFolder(folder);
    data.Start();
    settings.Is_OldLogin = true;  // else the language follows the machine
    OpenTitle();
  }
  ~StartTest() override { std::filesystem::remove_all(folder); }

  void OpenTitle() {
    world.LoadScene("LoadingScene");
    Frames(3);
  }
  LoadingManager& Title() { return *world.Find<LoadingManager>(); }
  void TouchTitle() {
    Tap(*Title().백엔드초기화버튼);
    Frames(5);
  }
  // The open popup of a name.
  Object* Popup(std::string_view name) {
    Object* top = PopupManager::Top();
    return top && top->Parent()->name == name ? top : nullptr;
  }
  // Writes a name into the nickname popup and asks for it.
  NickName_Create& Ask(const std::string& name) {
    NickName_Create& popup = *Popup("닉네임생성")->Get<NickName_Create>();
    if (!popup.Check->IsOn()) Tap(*popup.Check);
    popup.NickNameText->Set(name);
    Tap(*popup.Create_Btn);
    return popup;
  }
  bool Notices(std::string_view text) {
    const auto texts = world.FindAll<Text>();
    return std::ranges::any_of(texts, [&](Text* shown) { return shown->Get() == text; });
  }
  void SignIn() {
    data.Connect();
    ASSERT_TRUE(data.session().SignIn().Success());
  }

  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("wayblade-start-" + std::to_string(getpid()));
  LocalData& settings = *game.localData;
};

TEST_F(StartTest, LeadsANewPlayerIntoTheGame) {
  Tap(*Title().서버선택버튼);
  Tap(*PopupManager::Top(), "선택하기");
  Tap(*PopupManager::Top(), "확인");
  Tap(*Title().언어선택버튼);
  Tap(*PopupManager::Top(), "English");
  EXPECT_EQ(Title().선택서버_표시->Get(), "Global");
  EXPECT_TRUE(Notices("Touch the screen to begin"));

  TouchTitle();
  NickName_Create& popup = Ask("Hero1");
  Tap(*popup.Final_YesBtn);
  EXPECT_EQ(data.session().Nickname(), "Hero1");
  Wait(12);
  EXPECT_TRUE(data.Is_Complete);
  EXPECT_EQ(world.SceneName(), "MainScene");

  // The next start knows the choice and the player.
  data.Is_Complete = false;
  settings.SelectServer = 0;
  settings.SelectLanguage = 0;
  data.Start();
  OpenTitle();
  EXPECT_EQ(Title().선택서버_표시->Get(), "Global");
  EXPECT_EQ(Title().현재언어, LoadingManager::언어::English);
}

TEST_F(StartTest, NeverEndsInSilence) {
  // Another game has the service's file.
  backend::Backend other({.path = folder / "korea.db"});
  TouchTitle();
  EXPECT_TRUE(Title().화면터치알림->IsVisible());
  EXPECT_TRUE(Notices(GameManager::Get_LocalTableValue(LocalTableType::Scene_로딩화면, "알림_시작실패")));
}

TEST_F(StartTest, ChoosingAServerNeedsItsConfirmation) {
  Tap(*Title().서버선택버튼);
  Tap(*PopupManager::Top(), "선택하기");
  Tap(*PopupManager::Top(), "×");
  EXPECT_EQ(Title().현재서버, LoadingManager::서버::Korea);
}

TEST_F(StartTest, RefusesNames) {
  SignIn();
  const struct {
    const char *name, *error;
  } cases[]{{"용사 1", "닉네임생성제한"},
            {"용사ㅋ", "닉네임생성제한"},
            {"hero!", "닉네임생성제한"},
            {"내운영자님", "닉네임변경불가"}};
  Open("닉네임생성");
  for (const auto& [name, error] : cases) {
    EXPECT_EQ(Ask(name).ErrorMessege->Get(), GameManager::Get_LocalTableValue(LocalTableType::닉네임생성, error));
  }
}

TEST_F(StartTest, TakesThePriceOfANameOnlyOnceItIsAccepted) {
  SignIn();
  data.session().Call(backend::SetNickname("옛이름"));
  world.LoadScene("a scene of the game");
  Frames(1);
  game.event_->Event_Goods_Count = 100;
  Open("닉네임생성").Get<NickName_Create>()->SetEventExchangePurchase(60);
  NickName_Create& popup = Ask("새이름");
  data.session().faults = {{.operation = "setNickname", .status = 409, .times = 1}};
  Tap(*popup.Final_YesBtn);
  EXPECT_EQ(game.event_->Event_Goods_Count, 100);
  Tap(*popup.Final_YesBtn);
  EXPECT_EQ(data.session().Nickname(), "새이름");
  EXPECT_EQ(game.event_->Event_Goods_Count, 40);
  Tap(*popup.Success_Btn);

  // Without enough goods, or without anything paid, the name stays.
  for (const bool exchange : {true, false}) {
    NickName_Create& next = *Open("닉네임생성").Get<NickName_Create>();
    if (exchange) next.SetEventExchangePurchase(60);
    Tap(*Ask("또다른이름").Final_YesBtn);
    EXPECT_EQ(data.session().Nickname(), "새이름");
    PopupManager::AllClose_PopUp();
    Frames(1);
  }
}

}  // namespace
