#include "events/minigames/rps/rps_game.h"
#include "habits/minigames/minigame.h"

namespace {

struct Duels : RankedMinigame {
  explicit Duels(ScriptedGame& scripted) : RankedMinigame(scripted, kRockPaperScissors) {}

  bool Play() override {
    if (!EnterRockPaperScissors()) return false;
    RpsGame duel(1);
    while (!duel.IsOver()) {
      duel.RollBonus();
      duel.Play(Hand::Rock, RpsGame::RivalsPick());
    }
    return duel.Finish();
  }
};

const HabitEntry kDuels(HabitTurn::Play, MakeHabit<Duels>);

}  // namespace
