#include "battle/stage/stage.h"
#include "engine/base/log.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "scripted_game.h"

int Simulate(const Arguments& arguments) {
  constexpr double kReport = 600;  // game seconds
  const auto begin = std::chrono::steady_clock::now();
  ScriptedGame run(arguments,
                   arguments.Has("visits") ? ScriptedGame::Habit::ThreeVisitsADay : ScriptedGame::Habit::NeverStops);
  const GameManager& game = run.game();
  const double end = arguments.Number("hours", 1) * 3600;
  while (run.Played() < end) {
    run.PlayUntil(std::min(end, (std::floor(run.Played() / kReport) + 1) * kReport));
    Json line{{"seconds", std::llround(run.Played())},
              {"stage", game.stage->current_Stage.Get()},
              {"level", game.playerInfo->swordsmanship_Level.Get()},
              {"kills", run.Kills()},
              {"gold", game.playerInfo->gold->str()},
              {"attack", game.calculateManager->Get_Damage(false, false).str()},
              {"longest_wait", std::lround(run.LongestWait())},
              {"visits_in_vain", run.VisitsInVain()},
              {"errors", engine::ErrorCount()}};
    if (run.Played() >= end) {
      line["real_seconds"] = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    }
    std::cout << line.dump() << std::endl;
  }
  run.SaveAndQuit();
  return engine::ErrorCount() == 0 ? 0 : 1;
}
