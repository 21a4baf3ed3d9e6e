#include "backend/backend.h"
#include "battle/stage/stage.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/notices/save_notices.h"
#include "stand/scripted_game.h"
#include "workbench.h"

int Simulate(const Arguments& arguments) {
  constexpr double kReport = 600;  // game seconds
  const auto begin = std::chrono::steady_clock::now();
  using enum ScriptedGame::Pace;
  ScriptedGame run(arguments.ForStand(), arguments.Has("visits") ? ThreeVisitsADay : NeverStops,
                   static_cast<PlayerKind>(arguments.Chosen("player", {"new", "late"}).front()));
  if (!run.data.Is_Complete)
    throw std::runtime_error("the save in " + engine::device::DataFolder().string() + " can't be loaded");
  if (backend::Backend* own = run.data.OwnService()) {
    if (const auto recovery = own->TakeRecovery()) std::cerr << RecoveryText(*recovery) << "\n";
  }
  const GameManager& game = run.game;
  const double end = arguments.Number("hours", 1) * 3600;
  while (run.Played() < end) {
    run.PlayUntil(std::min(end, (std::floor(run.Played() / kReport) + 1) * kReport));
    Json line{{"seconds", std::llround(run.Played())},
              {"stage", game.stage->current_Stage.Get()},
              {"level", game.playerInfo->swordsmanship_Level.Get()},
              {"kills", run.Kills()},
              {"gold", game.playerInfo->gold->str()},
              {"attack", game.calculateManager->Get_Damage(false, false).str()}};
    run.Report(line);
    line["visits_in_vain"] = run.VisitsInVain();
    line["errors"] = engine::ErrorCount();
    if (run.Played() >= end) {
      line["real_seconds"] = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    }
    std::cout << line.dump() << std::endl;
  }
  run.Quit();
  return engine::ErrorCount() == 0 ? 0 : 1;
}
