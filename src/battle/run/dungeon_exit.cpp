#include "shell/game_manager.h"
#include "shell/popup.h"

using namespace engine;

namespace {

// Asks whether to leave a run, which goes on behind it.
struct Dungeon_Exit : PopUp_abstract {
  Part<Button> ConfirmBtn;

  void Started() override {
    PopUp_abstract::Started();
    ConfirmBtn->OnClick([] { GameManager::instance->InStartFadeAnim("MainScene"); });
  }
};

const Template kExit = Popup<Dungeon_Exit>("콘텐츠나가기", [](Ui& ui, Dungeon_Exit& popup) {
  Title(ui, "제목");
  ui.Row({.along = Align::Center}, [&] { ui.Image("🚪", {.width = 96, .height = 96}); });
  ui.Text("내용", theme::kCentered);
  ui.Row({.gap = 16}, [&] {
    popup.ConfirmBtn = ui.Button("나가기", theme::kBlue, {.height = 68, .grow = 1});
    BackButton(*ui.Button("계속하기", theme::kGold, {.height = 68, .grow = 1}));
  });
});

}  // namespace
