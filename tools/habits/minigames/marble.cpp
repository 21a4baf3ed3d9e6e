#include "events/minigames/marble/marble_board.h"
#include "events/minigames/marble/marble_rules.h"
#include "habits/minigames/minigame.h"

namespace {

struct Marble : Minigame {
  explicit Marble(ScriptedGame& scripted) : Minigame(scripted, kRaduMarble) {}
  int rolls = 0;

  void EachVisit() override {
    constexpr int kMostAVisit = 25;
    for (int i = 0; i < kMostAVisit && *game.Of<MarbleBoard>().Event_Dice_Count >= kRollPrice; ++i)
      rolls += RollTheDice().has_value();
  }
  void Report(Json& line) const override { line["marble_rolls"] = rolls; }
};

const HabitEntry kMarble(HabitTurn::Play, MakeHabit<Marble>);

}  // namespace
