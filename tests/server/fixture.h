#pragma once
#include "game_test.h"

// One player's game, which ends and starts again in the same folder.
class ServerTest : public testing::Test {
 protected:
  struct Run {
    explicit Run(engine::Clock& clock) : world(clock) {
      game.Start();
      data.Start();
    }
    GameManager game;
    DataManager data;
    engine::World world;
  };

  ServerTest() {
    engine::device::SetDataFolder(folder.path);
    Start();
  }

  void Start() {
    run.reset();
    run.emplace(clock);
  }
  // The process ends without another word.
  void Kill() {
    run->data.SendSaves();  // as at the end of the frame
    run->data.Is_Complete = false;
    Start();
  }
  void StartAndSignIn() {
    Start();
    SignIn(run->data);
  }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) run->world.Frame();
  }
  void Wait(double seconds) { Frames(static_cast<int>(std::lround(seconds / engine::kFrameTime))); }
  // The player's row as the service has it.
  Json Row(TableName table) {
    const Json rows = run->data.session().Call(backend::ReadOwnRows(std::string(table), 1)).Rows();
    return rows.empty() ? Json() : rows.front();
  }

  const engine::TemporaryFolder folder;
  engine::Clock clock{engine::ServerTime(2026, 3, 2, 12).ToUtc()};  // a Monday
  std::optional<Run> run;
};
