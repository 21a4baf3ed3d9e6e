#include "shell/error_popup.h"

#include "engine/base/device.h"
#include "server/loading_text.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// Says what went wrong. Its button ends the game at once; another may let him try again.
struct Error_Exit : PopUp_abstract {
  static constexpr int kAboveAll = 950;
  Part<Text> Context, 에러메시지;
  Part<Button> CloseBtn, again;

  void Started() override {
    PopUp_abstract::Started();
    object().Parent()->SetOrder(Layer::PoPUp, kAboveAll);  // also those that open later
    CloseBtn->OnClick(device::Quit);
  }
  void Setup(const std::string& context, const std::string& message) {
    Context->Set(TextsOf{LocalTableType::Error}("오류코드", context));
    에러메시지->Set(message);
  }
};

const Template kError = Popup<Error_Exit>(
    "Error",
    [](Ui& ui, Error_Exit& popup) {
      Title(ui, "제목", false);
      popup.Context = ui.Text("", theme::kCentered);
      popup.에러메시지 = ui.Text("", theme::kCentered);
      popup.에러메시지->plain = true;
      ui.Row({.gap = 16}, [&] {
        popup.CloseBtn = ui.Button("종료", theme::kGold, {.height = 68, .grow = 1});
        popup.again = ui.Button("다시시도", theme::kGold, {.height = 68, .grow = 1});
        popup.again->object().Hide();
      });
    },
    [](Error_Exit& popup) { popup.Setup(LoadingText("에러_네트워크오류_0"), LoadingText("에러_네트워크오류_1")); });

}  // namespace

Object& ShowError(const std::string& context, const std::string& message) {
  Object& popup = PopupManager::Open_PopUP_WithObj("Error");
  World::Get().Keep(*popup.Parent());  // a change of scenes doesn't let the game go on
  popup.Get<Error_Exit>()->Setup(context, message);
  return popup;
}

void OfferToTryAgain(Object& error, std::function<void()> again) {
  Error_Exit& popup = *error.Get<Error_Exit>();
  popup.CloseBtn->SetLook(theme::kBlue);
  popup.again->object().Show();
  popup.again->OnClick([&popup, again = std::move(again)] {
    popup.Close();
    again();
  });
}
