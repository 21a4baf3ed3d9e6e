#pragma once
#include "backend/backend.h"
#include "game_test.h"
#include "progress/goal_row.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"

// For the tests of what is claimed.
class ClaimTest : public GameTest {
 protected:
  void Begin(PlayerKind kind = PlayerKind::New) {
    StartInMainScene(kind);
    StopTheFight();
  }
  // After a crash, and without a scene in which goods could drop.
  void ComeBack() {
    Frames(2);
    Kill();
    SignIn();
  }

  // Whether the button that leads to a screen has its dot, as the player sees it a moment later.
  bool HasDot(std::string_view screen) {
    Wait(1.1);
    return std::ranges::any_of(world.FindAll<RedDot>(),
                               [&](RedDot* dot) { return dot->screen == screen && dot->dot->IsOn(); });
  }

  // A row that is in sight.
  GoalRow& RowOf(std::string_view title) {
    Frames(2);
    for (GoalRow* row : world.FindAll<GoalRow>()) {
      if (row->title->Get() == title) return *row;
    }
    throw std::runtime_error("no row is called " + std::string(title));
  }
};
