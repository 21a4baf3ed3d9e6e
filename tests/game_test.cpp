#include "game_test.h"

using namespace engine;

GameTest::GameTest() { Texts::Get().Select(Texts::Language::Korean); }

void GameTest::TearDown() { EXPECT_EQ(ErrorCount(), errors_before_) << "a handler has failed, see the log"; }

Object& GameTest::Show(const std::function<void(Ui&)>& fill) {
  return world.Scene().NewChild("", [&](Object& canvas) {
    canvas.SetSpace(Space::Canvas);
    Ui ui(canvas, "");
    fill(ui);
  });
}

Object& GameTest::ShowPanel(const std::string& name) {
  return Show([&](Ui& ui) { Template::Of(name).Make(ui.Here()); });
}

Object& GameTest::Open(const std::string& name) {
  Object& popup = PopupManager::Open_PopUP_WithObj(name);
  Frames(1);
  return popup;
}
