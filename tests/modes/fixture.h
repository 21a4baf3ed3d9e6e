#pragma once
#include "battle/run/contents_manager.h"
#include "game_test.h"

// A player who enters modes from the hub, and whose runs a test cuts short.
class ModeTest : public GameTest {
 protected:
  void OpenMode(std::string_view name) {
    Tap("콘텐츠정보창");
    Tap(name);
  }
  // Until the fade to that scene is over.
  void Arrive(const std::string& scene) {
    ASSERT_TRUE(game.IsChangingScene());
    WaitUntil([&] { return !game.IsChangingScene(); });
    ASSERT_EQ(world.SceneName(), scene);
    if (scene == "MainScene") PopupManager::AllClose_PopUp();
  }
  ContentsManager& run() { return *world.Find<ContentsManager>(); }
  void WaitForPopup(const std::string& name, double seconds = 10) {
    WaitUntil([&] { return TopPopup() == name && !game.IsChangingScene(); }, seconds);
  }
  void EndTheTime() {
    run().Less_Time(run().TimeLeft());
    Frames(3);
  }
  bool IsMain(std::string_view label) {
    return std::ranges::any_of(world.FindAll<engine::Button>(), [&](engine::Button* button) {
      return button->label && button->label->Get() == label && button->IsMain();
    });
  }
};
