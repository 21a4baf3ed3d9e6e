#include "events/minigames/excavation/digging.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "habits/minigames/minigame.h"

namespace {

// Digs once a day; his other coins go to the season's draws.
struct Excavation : Minigame {
  explicit Excavation(ScriptedGame& scripted) : Minigame(scripted, kRelicExcavation) {}
  int digs = 0;

  void EachDay() override {
    if (AreAllTreasuresFound()) LayNewDigBoard();
    const auto& cells = game.Of<RelicExcavation>().RelicExcavationStatus_List;
    const auto covered = std::ranges::find(cells, false, &RelicExcavation::RelicExcavationStatus::IsOpen);
    if (EventCoins() >= 발굴비용) digs += Dig(static_cast<int>(covered - cells.begin())).has_value();
  }
  void Report(Json& line) const override { line["digs"] = digs; }
};

const HabitEntry kExcavation(HabitTurn::Play, MakeHabit<Excavation>);

}  // namespace
