#include "backend/backend.h"
#include "battle/stage/stage.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "player/player_info.h"
#include "server/charts/curves.h"
#include "shell/local_data.h"
#include "shell/notices/save_notices.h"
#include "simulation_report.h"
#include "stand/finger_player.h"
#include "workbench.h"

static int FollowFinger(const Arguments& arguments) {
  Stand stand(arguments.ForStand());
  stand.SignIn();
  stand.game.Of<LocalData>().Is_Push_First = true;  // as in the first hour's test
  stand.GoTo("MainScene");
  FingerPlayer player(stand);
  const GoodsSources sources(stand);
  const double end = arguments.Number("hours", 1) * 3600, every = arguments.Number("every", 5) * 60;
  for (int lines = 1; player.Played() < end; ++lines) {
    player.PlayUntil(std::min(end, lines * every));
    Json line{{"seconds", std::llround(player.Played())},
              {"stage", *stand.game.Of<Stage>().current_Stage},
              {"level", *stand.game.Of<PlayerInfo>().swordsmanship_Level},
              {"quest", player.Quest()},
              {"longest_quest", player.LongestWait().quest},
              {"longest_quest_wait", std::llround(player.LongestWait().seconds)}};
    if (player.Played() >= end) line["goods_from"] = sources.Shares();
    std::cout << line << std::endl;
  }
  stand.Quit();
  return engine::ErrorCount() == 0 ? 0 : 1;
}

int Simulate(const Arguments& arguments) {
  if (arguments.Text("player") == "finger") return FollowFinger(arguments);
  using enum ScriptedGame::Pace;
  // All blows follow the health that the plan gives the hero.
  for (curves::Point& point : curves::Hero().health) point.value -= std::log10(arguments.Number("health", 1));
  ScriptedGame run(arguments.ForStand(), arguments.Has("visits") ? ThreeVisitsADay : NeverStops,
                   static_cast<PlayerKind>(arguments.Chosen("player", {"new", "late"}).front()));
  if (!IsInPlay())
    throw std::runtime_error("the save in " + engine::device::DataFolder().string() + " can't be loaded");
  if (backend::Backend* own = OwnService()) {
    if (const auto recovery = own->TakeRecovery()) std::cerr << RecoveryText(*recovery) << "\n";
  }
  run.hasty = arguments.Has("hasty");
  run.restarts = arguments.Has("restarts");
  for (const std::string& habit : arguments.All("without")) run.Drop(habit);
  SimulationReport report(run);
  const double end = arguments.Number("hours", 1) * 3600, every = arguments.Number("every", 5) * 60;
  while (run.Played() < end) {
    run.PlayUntil(std::min(end, (std::floor(run.Played() / every) + 1) * every));
    std::cout << (run.Played() < end ? report.Line() : report.Whole()).dump() << std::endl;
  }
  run.Quit();
  const bool off_plan = arguments.Has("plan") && !report.KeptToPlan();
  if (off_plan) std::cerr << "he is off the plan by more than a quarter\n";
  return engine::ErrorCount() > 0 || off_plan ? 1 : 0;
}
