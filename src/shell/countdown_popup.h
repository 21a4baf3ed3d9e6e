#pragma once
#include "shell/game_manager.h"
#include "shell/popup.h"

// A popup that acts by itself when the player does nothing for some seconds, as at the end of a run.
struct Countdown_Popup : PopUp_abstract {
  explicit Countdown_Popup(int seconds) : Timer(seconds) {}
  engine::Part<engine::Text> CountText;  // has a place for the seconds
  int Timer;

  void Created() override { CountText->Fill(Timer); }
  void Started() override {
    PopUp_abstract::Started();
    Start(Back_automatically());
  }
  virtual void TimeIsUp() { Game().InStartFadeAnim("MainScene"); }  // may set the timer anew

 private:
  engine::Routine Back_automatically() {
    do {
      while (Timer >= 1) {
        co_await engine::RealSeconds(1);
        CountText->Fill(--Timer);
      }
      co_await engine::NextFrame();
      TimeIsUp();
    } while (Timer >= 1);
  }
};
