#include "events/minigames/war/war_game.h"
#include "habits/minigames/minigame.h"

namespace {

struct War : RankedMinigame {
  explicit War(ScriptedGame& scripted) : RankedMinigame(scripted, kMiniGameWar, "승부맞추기결과") {}

  bool Play() override {
    const std::string red = attraction.Say("레드"), cheered = attraction.Say("응원", red);
    return player
        .PlayRun(EnterMiniGameWar,
                 [&] {
                   if (!player.Shows(cheered)) player.Tap(red);
                 })
        .began;
  }
};

const HabitEntry kWar(HabitTurn::Play, MakeHabit<War>);

}  // namespace
