#include "backend/description.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/objects/app.h"
#include "server/data_manager.h"
#include "server/service.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

int main(int count, char** texts) {
  double seconds = 0;
  std::string service, description;
  for (int i = 1; i < count; i += 2) {
    const std::string_view option = texts[i];
    if (option == "--data" && i + 1 < count) {
      engine::device::SetDataFolder(texts[i + 1]);
    } else if (option == "--seconds" && i + 1 < count) {
      seconds = engine::ParseReal(texts[i + 1]);
    } else if (option == "--service" && i + 1 < count) {
      service = texts[i + 1];
    } else if (option == "--describe" && i + 1 < count) {
      description = texts[i + 1];
    } else {
      std::cerr << "usage: wayblade [--data DIR] [--service URL|own] [--seconds N] [--describe FILE]\n";
      return 2;
    }
  }
  try {
    engine::Clock clock;
    GameManager game;
    if (!description.empty()) {
      backend::WriteDescription(DescribeGame(), description);
      return 0;
    }
    if (!service.empty()) ChooseService(service);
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
