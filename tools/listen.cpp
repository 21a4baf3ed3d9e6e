#include "engine/sound/orchestra.h"
#include "shell/sounds.h"
#include "stand/hear.h"
#include "workbench.h"

using namespace engine;

static void SaveWave(const std::vector<float>& samples, const std::filesystem::path& path) {
  std::ofstream file(path, std::ios::binary);
  const auto write = [&](const char* name, std::initializer_list<uint32_t> words) {
    file.write(name, static_cast<std::streamsize>(std::strlen(name)));
    for (const uint32_t word : words) file.write(reinterpret_cast<const char*>(&word), sizeof word);
  };
  constexpr uint32_t kFloats = 3, kChannels = 2, kFrame = kChannels * sizeof(float), kBits = 32;
  const auto size = static_cast<uint32_t>(samples.size() * sizeof(float));
  write("RIFF", {size + 36});
  write("WAVEfmt ", {16, kFloats | kChannels << 16, Recording::kRate, Recording::kRate * kFrame, kFrame | kBits << 16});
  write("data", {size});
  file.write(reinterpret_cast<const char*>(samples.data()), size);
}

int Listen(const Arguments& arguments) {
  const std::filesystem::path folder = arguments.Text("out", "out/sounds");
  std::filesystem::create_directories(folder);
  for (const BlowSound* sound : BlowSound::All()) SaveWave(Hear(*sound), folder / (sound->name + ".wav"));
  std::cout << folder.string() << '\n';
  return 0;
}
