#include "engine/app.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/numbers.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

// wayblade [--data DIR] [--seconds N]
int main(int count, char** texts) {
  double seconds = 0;
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string_view option = texts[i];
    if (option == "--data") engine::device::SetDataFolder(texts[i + 1]);
    if (option == "--seconds") seconds = engine::ParseReal(texts[i + 1]);
  }
  try {
    engine::Clock clock;
    GameManager game;
    DataManager data;
    engine::World world(clock);
    engine::App app(world, {.title = "Wayblade", .seconds = seconds});
    SoundManager::Define();
    game.Start();
    data.Start();
    world.LoadScene("LoadingScene");
    app.Run();
  } catch (const std::exception& error) {
    engine::LogError(error.what());
  }
  return engine::ErrorCount() == 0 ? 0 : 1;
}
