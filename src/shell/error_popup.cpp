#include "shell/error_popup.h"

#include "engine/base/device.h"
#include "server/device_copy.h"
#include "server/loading_text.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/notices/connection_signs.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// Says what went wrong. Its button ends the game at once; another may let him try again.
struct Error_Exit : PopUp_abstract {
  static constexpr int kAboveAll = 1001;
  Part<Text> Context, 에러메시지;
  Part<Button> CloseBtn, again;

  void Started() override {
    PopUp_abstract::Started();
    object().Parent()->SetOrder(Layer::PoPUp, kAboveAll);  // also what comes later, and notices
    CloseBtn->OnClick(device::Quit);
  }
  void Setup(const std::string& context, const std::string& message, std::function<void()> try_again = nullptr) {
    Context->Set(TextsOf{LocalTableType::Error}("오류코드", context));
    에러메시지->Set(message);
    again->object().Show(try_again != nullptr);
    if (!try_again) return;
    CloseBtn->SetLook(theme::kBlue);
    again->OnClick([this, try_again = std::move(try_again)] {
      Close();
      try_again();
    });
  }
};

const Template kError = Popup<Error_Exit>(
    "Error",
    [](Ui& ui, Error_Exit& popup) {
      popup.Context = ui.Text("", theme::kTitle);
      popup.에러메시지 = ui.Text("", theme::kCentered);
      popup.에러메시지->plain = true;
      ui.Row({.gap = 16}, [&] {
        popup.CloseBtn = ui.Button("종료", theme::kGold, {.height = 68, .grow = 1});
        popup.again = ui.Button("다시시도", theme::kGold, {.height = 68, .grow = 1});
      });
    },
    [](Error_Exit& popup) { popup.Setup(LoadingText("에러_네트워크오류_0"), LoadingText("에러_네트워크오류_1")); });

Ref<Object> shown;

}  // namespace

void ShowError(const std::string& context, const std::string& message, std::function<void()> again) {
  Game().Of<DeviceCopy>().Keep();  // whoever is killed now has what he saw last; the fight goes on behind the popup
  if (shown) return;
  ConnectionSigns::Get().silent->Hide();  // this says all there is to say
  Object& popup = PopupManager::Open_PopUP_WithObj("Error");
  World::Get().Keep(*popup.Parent());  // a change of scenes doesn't let the game go on
  popup.Get<Error_Exit>()->Setup(context, message, std::move(again));
  shown = &popup;
  if (IsConnected()) Service().Send(backend::Log("에러코드", {{"에러코드", context}, {"내용", message}}));
}

void ShowError(const std::string& key) { ShowError(LoadingText(key + "_0"), LoadingText(key + "_1")); }

Object* ShownError() { return shown.Get(); }
