#include "backend/description.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/objects/app.h"
#include "server/game_service.h"
#include "server/service.h"
#include "server/session.h"
#include "server/upkeep.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

namespace {

constexpr const char* kUsage = R"(usage: wayblade [OPTION]...
  --data DIR       keep the save and the settings in this folder
  --service URL    play on this server from now on; "own" comes back to this device's save
  --seconds N      save and end by itself after so many seconds
  --describe FILE  write what a server must know of the game, and end
  --help           show this text
With SDL_VIDEODRIVER=offscreen it runs without a screen.
)";

struct Arguments {
  bool help = false;
  double seconds = 0;
  std::string description;
};

// Throws std::invalid_argument for an option or a value that can't be used.
Arguments ReadArguments(std::span<char*> words) {
  Arguments arguments;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string option = words[i];
    const auto value = [&] {
      if (++i == words.size() || !*words[i] || std::string_view(words[i]).starts_with("--")) {
        throw std::invalid_argument(option + " needs a value");
      }
      return std::string(words[i]);
    };
    if (option == "--help" || option == "-h") {
      arguments.help = true;
    } else if (option == "--data") {
      engine::device::SetDataFolder(value());
    } else if (option == "--seconds") {
      arguments.seconds = engine::ParseReal(value());
      if (!std::isfinite(arguments.seconds) || arguments.seconds <= 0) {
        throw std::invalid_argument("--seconds needs a number above 0");
      }
    } else if (option == "--service") {
      ChooseService(value());
    } else if (option == "--describe") {
      arguments.description = value();
    } else {
      throw std::invalid_argument("there is no option " + option);
    }
  }
  return arguments;
}

void Play(const Arguments& arguments) {
  engine::Clock clock;
  engine::SeedChance(std::random_device()());  // else every start would bring the same luck
  GameManager game;
  if (!arguments.description.empty()) return backend::WriteDescription(DescribeGame(), arguments.description);
  engine::device::DataFolder();  // throws, naming it, where it can't be made
  KeepChosenService();
  const auto save = [] {
    if (!SaveAtOnce()) engine::LogError("the game could not be saved");
  };
  const auto last_words = [&save] {
    save();
    if (OwnService()) Game().Of<GameService>().Close();  // which waits for a slow disk
  };
  engine::World world(clock);
  engine::App app(world, {.title = "Wayblade",
                          .icon = "⚔️",
                          .seconds = arguments.seconds,
                          .watched = true,
                          .close = SaveAndQuit,
                          .last_words = last_words});
  SoundManager::LetButtonsClick();
  game.Start();
  StartUpkeep();
  world.LoadScene("LoadingScene");
  app.Run();
  save();
}

}  // namespace

int main(int count, char** texts) {
  Arguments arguments;
  try {
    arguments = ReadArguments(std::span(texts, count).subspan(1));
  } catch (const std::invalid_argument& error) {
    std::cerr << "wayblade: " << error.what() << "\n" << kUsage;
    return 2;
  }
  if (arguments.help) {
    std::cout << kUsage;
  } else {
    engine::Guard([&] { Play(arguments); });
  }
  return engine::ErrorCount() == 0 ? 0 : 1;
}
