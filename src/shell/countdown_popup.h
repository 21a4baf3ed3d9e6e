#pragma once
#include "engine/widgets/by_hand.h"
#include "shell/game_manager.h"
#include "shell/on_top.h"
#include "shell/popup.h"

// The end of a run, which leads to another scene by itself. So it opens under what he has open there, and waits until
// he has closed that.
struct EndOfRun : PopUp_abstract {
 protected:
  bool IsHeldUp() const { return !IsInSight(object()) && !engine::ByHand::IsAway(); }
};

// One that acts when the player does nothing for some seconds.
struct Countdown_Popup : EndOfRun {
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
        if (!IsHeldUp()) CountText->Fill(--Timer);
      }
      co_await engine::NextFrame();
      TimeIsUp();
    } while (Timer >= 1);
  }
};
