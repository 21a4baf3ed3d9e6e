#include "engine/base/device.h"
#include "shell/links.h"
#include "shell/notices/notice_body.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

// A newer version is out, without which the game doesn't go on.
struct Update_Chack : PopUp_abstract {
  Part<Button> UpdateGo;

  void Started() override {
    PopUp_abstract::Started();
    UpdateGo->OnClick([] {
      if (device::OpenLink(kStorePage)) return;
      Publiclibrary::NoticePoPUP_Global_To_Direct("스토어를 열 수 없습니다. 스토어에서 직접 업데이트해 주세요.",
                                                  "The store can't be opened. Please update the game there yourself.");
    });
  }
};

const Template kUpdate = Popup<Update_Chack>("업데이트체크", [](Ui& ui, Update_Chack& popup) {
  NoticeBody(ui, "✨");
  popup.UpdateGo = ui.Button("업데이트", theme::kGold, {.height = 68});
});

}  // namespace
