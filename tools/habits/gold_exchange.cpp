#include "player/player_info.h"
#include "shell/popup.h"
#include "stand/habit.h"

namespace {

// Where monsters no longer pay gold, platinum is changed into it.
struct GoldExchange : Habit {
  using Habit::Habit;

  void EachVisit() override {
    if (game.playerInfo->platinum == 0) return;
    PopupManager::Open_PopUP("골드교환소");
    player.Frames(1);
    player.AnswerPopups();
  }
};

const HabitEntry kGoldExchange(HabitTurn::Spend, MakeHabit<GoldExchange>);

}  // namespace
