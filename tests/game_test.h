#pragma once
#include <gtest/gtest.h>

#include "backend/request.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/temporary_folder.h"
#include "engine/objects/world.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/popup.h"

// Signs in a new player, or the one whose data lies in the folder already, and loads all that the start does.
inline void SignIn(DataManager& data) {
  backend::Session& session = data.Connect(backend::Session::Queue::Polled, false);
  ASSERT_TRUE(session.SignIn().Success());
  if (session.Nickname().empty()) ASSERT_TRUE(session.Call(backend::SetNickname("용사")).Success());
  data.LoadAtOnce();
}

// A game without a window: records made anew, a clock that the test drives, taps by widget. An error that a handler
// logs fails the test, unless it is expected with engine::ExpectErrors.
class GameTest : public testing::Test {
 protected:
  GameTest() {
    engine::Chance().Seed(1);
    engine::Texts::Get().Select(engine::Texts::Language::Korean);
    engine::device::SetDataFolder(folder.path);
    game.Start();
    data.Start();
  }
  void TearDown() override { EXPECT_EQ(engine::ErrorCount(), errors_before_) << "a handler has failed, see the log"; }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) world.Frame();
  }
  void Wait(double seconds) { Frames(static_cast<int>(std::lround(seconds / engine::kFrameTime))); }

  // Taps a widget as a finger does, which may stay on it for some frames: what lies over it takes the touch, and then
  // the test fails.
  void Tap(engine::TouchTarget& widget, int held = 0) {
    if (engine::Scroll* list = widget.object().GetAbove<engine::Scroll>()) ScrollTo(*list, widget.object());
    const engine::Vec2 place = engine::ScreenPlace(widget.object(), world.camera);
    const engine::Graphic* touched = engine::FindTouched(place, world.Kept(), world.Scene(), world.camera);
    const engine::TouchTarget* target = touched ? touched->object().GetAbove<engine::TouchTarget>() : nullptr;
    EXPECT_EQ(target, &widget) << "something else is touched there";
    world.touch.Press(place);
    Frames(held);
    world.touch.Release(place);
    Frames(1);
  }
  // The same for the first visible button below `object` that shows this text.
  void Tap(const engine::Object& object, std::string_view label, int held = 0) {
    for (engine::Button* button : object.GetAllBelow<engine::Button>()) {
      const auto texts = button->object().GetAllBelow<engine::Text>();
      if (std::ranges::any_of(texts, [&](const engine::Text* text) { return text->Get() == label; }))
        return Tap(*button, held);
    }
    ADD_FAILURE() << "no button shows " << label;
  }

  // Signs in a new player and loads all that the start does, within this call and without leaving the scene.
  void SignIn() { ::SignIn(data); }

  // Adds a canvas to the scene, with what `fill(ui)` puts there.
  template <typename F>
  engine::Object& Show(F fill) {
    return world.Scene().NewChild("", [&](engine::Object& canvas) {
      canvas.SetSpace(engine::Space::Canvas);
      engine::Ui ui(canvas, "");
      fill(ui);
    });
  }
  engine::Object& ShowPanel(const std::string& name) {
    return Show([&](engine::Ui& ui) { engine::Template::Of(name).Make(ui.Here()); });
  }

  // Opens a popup and lets it start.
  engine::Object& Open(const std::string& name) {
    engine::Object& popup = PopupManager::Open_PopUP_WithObj(name);
    Frames(1);
    return popup;
  }

  const engine::TemporaryFolder folder;                             // of the player's data
  engine::Clock clock{engine::ServerTime(2026, 3, 2, 12).ToUtc()};  // a Monday
  GameManager game;
  DataManager data;
  engine::World world{clock};

 private:
  static void ScrollTo(engine::Scroll& list, engine::Object& object) {
    const engine::Rect window = list.object().GetRect();
    const engine::Vec2 inside =
        list.object().WorldMatrix().Back(object.WorldMatrix() * engine::Vec2{0, object.GetRect().height / 2});
    if (inside.y < 0 || inside.y > window.height) list.SetOffset(list.Offset() + inside.y - window.height / 2);
  }
  int errors_before_ = engine::ErrorCount();
};
