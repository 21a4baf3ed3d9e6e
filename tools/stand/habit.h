#pragma once
#include "stand/in_turns.h"
#include "stand/scripted_game.h"

// What the scripted player does about one feature, by the same actions as its screens. Each stands in a file of its own
// in tools/habits/, lives as long as the game, and overrides what it needs:
//
//   struct GoldCave : Habit {
//     using Habit::Habit;
//     int runs = 0;
//     bool IsOpen() const override { return game.Of<Stage>().current_Stage >= kGoldCaveStage; }
//     void EachDay() override {
//       while (player.PlayRun(EnterGoldCave).began) ++runs;
//     }
//     void Report(Json& line) const override { line["gold_cave_runs"] = runs; }
//   };
//   const HabitEntry kGoldCaveHabit(HabitTurn::Play, MakeHabit<GoldCave>);
class Habit {
 public:
  explicit Habit(ScriptedGame& scripted) : player(scripted), game(scripted.game) {}
  virtual ~Habit() = default;

  // Until it is, the next three wait; a day or a visit that has begun meanwhile is made up for at once.
  virtual bool IsOpen() const { return true; }
  // In this order, in the main scene. For a player who never stops, a visit begins as often as for the others.
  virtual void EachDay() {}  // of the game's clock
  virtual void EachVisit() {}
  virtual void Often() {}  // every few seconds, so it has to be cheap while there is nothing to do

  // Asked for the top popup, also in a run; true where this habit has dealt with it. `player.Tap("받기")` does that
  // well.
  virtual bool Answer(engine::Object& /*popup*/) { return false; }
  // Adds its figures to a line of `./dev simulate`.
  virtual void Report(Json& /*line*/) const {}

 protected:
  ScriptedGame& player;
  GameManager& game;
};

// He takes what is his, earns more, spends it, and then tries his strength.
enum class HabitTurn { Claim, Play, Spend, SpendTheRest, Fight };
using HabitEntry = InTurns<HabitTurn, std::unique_ptr<Habit> (*)(ScriptedGame&)>;

template <typename T>
std::unique_ptr<Habit> MakeHabit(ScriptedGame& player) {
  return std::make_unique<T>(player);
}
