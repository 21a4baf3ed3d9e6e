#include "events/minigames/slimes/slime_run.h"
#include "habits/minigames/minigame.h"

namespace {

struct Slimes : RankedMinigame {
  explicit Slimes(ScriptedGame& scripted) : RankedMinigame(scripted, kSlimeEvasion, "슬라임피하기결과") {}
  bool Play() override { return player.PlayRun(EnterSlimeEvasion).began; }
};

const HabitEntry kSlimes(HabitTurn::Play, MakeHabit<Slimes>);

}  // namespace
