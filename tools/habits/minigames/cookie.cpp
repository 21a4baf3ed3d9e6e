#include "events/minigames/cookie/cookie_rules.h"
#include "habits/minigames/minigame.h"

namespace {

struct CookieHouses : Minigame {
  explicit CookieHouses(ScriptedGame& scripted) : Minigame(scripted, kCookieHouse, "과자집부수기결과") {}
  bool waits = false;
  int runs = 0;

  void EachDay() override { waits = true; }
  // The day's first visit may fall into its closed hours.
  void EachVisit() override {
    if (!waits || attraction.IsClosed() || !player.PlayRun(EnterCookieHouse).began) return;
    waits = false;
    ++runs;
  }
  void Report(Json& line) const override { line["cookie_runs"] = runs; }
};

const HabitEntry kCookieHouses(HabitTurn::Play, MakeHabit<CookieHouses>);

}  // namespace
