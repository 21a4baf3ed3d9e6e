#include "workbench.h"

#include <benchmark/benchmark.h>

#include "backend/request.h"
#include "engine/base/device.h"
#include "engine/base/numbers.h"

Arguments Arguments::Read(int count, char** texts) {
  Arguments arguments;
  for (int i = 0; i < count; ++i) {
    const std::string text = texts[i];
    if (!text.starts_with("--")) {
      arguments.words.push_back(text);
    } else {
      const bool has_value = i + 1 < count && !std::string_view(texts[i + 1]).starts_with("--");
      arguments.options[text.substr(2)] = has_value ? texts[++i] : "";
    }
  }
  return arguments;
}

std::string Arguments::Text(const std::string& option, std::string otherwise) const {
  const auto found = options.find(option);
  return found == options.end() ? otherwise : found->second;
}

double Arguments::Number(const std::string& option, double otherwise) const {
  const auto found = options.find(option);
  return found == options.end() ? otherwise : engine::ParseReal(found->second, otherwise);
}

DataFolder::DataFolder(const Arguments& arguments, Given given) {
  std::filesystem::path folder = arguments.Text("data");
  if (folder.empty() || given == Given::Copied) {
    own_.emplace();
    if (!folder.empty()) std::filesystem::copy(folder, own_->path, std::filesystem::copy_options::recursive);
    folder = own_->path;
  }
  std::filesystem::create_directories(folder);
  engine::device::SetDataFolder(folder);
}

backend::Session& SignIn(DataManager& data) {
  data.Start();
  backend::Session& session = data.Connect(backend::Session::Queue::Polled, false);
  if (!session.SignIn().Success()) throw std::runtime_error("no player can be signed in from that folder");
  if (session.Nickname().empty()) session.Call(backend::SetNickname("Rowan"));
  return session;
}

static int Bench(int count, char** texts) {
  benchmark::Initialize(&count, texts);
  benchmark::RunSpecifiedBenchmarks();
  return 0;
}

static constexpr const char* kHelp = R"(./dev COMMAND

  look NAME… [--lang en] [--out DIR] [--data DIR] [--tap X,Y,…] [--wait SECONDS]
       [--frames N [--every SECONDS] [--area X,Y,W,H]]
                                                    draws popups, panels and scenes without a screen; `all` for all
  simulate --hours H [--seed S] [--data DIR] [--visits]
                                                    a scripted player; a line of JSON every ten simulated minutes
  balance                                           plays a year by the plan and tries out bosses until a player keeps
                                                    to it; prints their health for curves.cpp after ten minutes
  bench [--benchmark_filter=PATTERN]                runs the benchmarks
)";

int main(int count, char** texts) {
  const std::string command = count > 1 ? texts[1] : "";
  // Nothing here opens a window or makes a sound.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  try {
    if (command == "look") return Look(Arguments::Read(count - 2, texts + 2));
    if (command == "simulate") return Simulate(Arguments::Read(count - 2, texts + 2));
    if (command == "balance") return Balance(Arguments::Read(count - 2, texts + 2));
    if (command == "bench") return Bench(count - 1, texts + 1);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
  std::cerr << kHelp;
  return command.empty() ? 0 : 2;
}
