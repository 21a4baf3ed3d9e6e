#include "battle/run/dungeon_exit.h"

#include "engine/objects/standstill.h"
#include "shell/countdown_popup.h"
#include "shell/game_manager.h"
#include "shell/on_top.h"
#include "shell/popup.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char* kQuestion = "콘텐츠나가기";

struct Dungeon_Exit : PopUp_abstract {
  Part<Text> loss;
  Part<Button> ConfirmBtn;
  std::function<void()> leave;

  void Started() override {
    PopUp_abstract::Started();
    ConfirmBtn->OnClick([this] {
      if (!leave && !World::Get().Find<EndOfRun>()) return Game().InStartFadeAnim("MainScene");
      Close();
      if (leave) leave();  // else it has ended by itself, and that leads away
    });
  }
};

const Template kExit = Popup<Dungeon_Exit>(kQuestion, [](Ui& ui, Dungeon_Exit& popup) {
  popup.object().Add<Standstill>();
  Title(ui, "제목");
  ui.Row({.along = Align::Center}, [&] { ui.Image("🚪", {.width = 96, .height = 96}); });
  popup.loss = ui.Text("내용", theme::kCentered);
  ui.Row({.gap = 16}, [&] {
    popup.ConfirmBtn = ui.Button("나가기", theme::kBlue, {.height = 68, .grow = 1});
    BackButton(*ui.Button("계속하기", theme::kGold, {.height = 68, .grow = 1}));
  });
});

}  // namespace

Button* ExitDoor(Ui& ui, Vec2 inset) {
  const Box corner{.width = 72, .height = 72, .anchor = {1, 0}, .offset = {-inset.x, inset.y}, .apart = true};
  Button* door = ui.Button(theme::kDanger, corner, [&] { ui.Image("🚪", {.width = 46, .height = 46}); });
  door->object().Add<WayOut>();
  return door;
}

void AskToLeave(Loss loss, std::function<void()> leave) {
  auto& popup = PopupManager::Open<Dungeon_Exit>(kQuestion);
  popup.leave = std::move(leave);
  popup.loss->Set(TextsOf{kQuestion}(loss == Loss::Run ? "내용" : "내용_입장소모"));
}
