#include "shell/game_manager.h"
#include "shell/local_data.h"
#include "shell/notices/notice_body.h"
#include "shell/popup.h"
#include "shell/push_manager.h"

// The popups that only tell or ask one thing.

using namespace engine;

namespace {

// A save has failed; the next one will try again.
struct 서버경고_Popup : PopUp_abstract {};

// Asks once whether the game may send push messages.
struct PushNotice_Info : PopUp_abstract {
  Part<Button> Yes;

  void Started() override {
    PopUp_abstract::Started();
    LocalData& settings = Game().Of<LocalData>();
    settings.Is_Push_First = true;
    Yes->OnClick([&settings] {
      settings.Push_OnOFF = true;
      PushManager::SetPush(true, false);
      CloseButton();
    });
  }
};

void Warning(Ui& ui, Picture picture) {
  NoticeBody(ui, picture);
  BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
}

const Template kServerWarning = Popup<서버경고_Popup>("서버경고", [](Ui& ui, 서버경고_Popup&) { Warning(ui, "💾"); });

const Template kPushConsent = Popup<PushNotice_Info>("푸쉬알림동의", [](Ui& ui, PushNotice_Info& popup) {
  NoticeBody(ui, "🔔");
  ui.Row({.gap = 16}, [&] {
    Button* no = ui.Button("괜찮아요", theme::kBlue, {.height = 68, .grow = 1});
    no->object().name = "괜찮아요";  // for the quest's finger
    BackButton(*no);
    popup.Yes = ui.Button("알림받기", theme::kGold, {.height = 68, .grow = 1});
  });
});

}  // namespace
