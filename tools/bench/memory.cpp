#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include "bench/once.h"
#include "engine/objects/app.h"
#include "engine/objects/template.h"
#include "shell/popup.h"
#include "stand/chosen_screens.h"
#include "stand/restless.h"

namespace {

using namespace engine;

constexpr double kMegabyte = 1e6;
constexpr int kPresses = 3;
constexpr int kLeastRounds = 4;  // the first ones fill the caches

double Resident() {
  double all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / kMegabyte;
}

// What is allocated and not freed: a leak shows here long before the system notices.
double Allocated() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / kMegabyte;
}

// The player's pictures until one lacks nothing.
void Show(App& app, double& longest) {
  for (bool whole = false; !whole;) {
    longest = std::max(longest, Worked([&] { whole = app.Draw(); }));
  }
}

void Visit(Stand& stand, App& app, const Template& made, Random& chance, double& longest) {
  stand.OpenTemplate(made);
  for (const double seconds : made.GetKind() == Template::Kind::Scene ? std::vector{1., 3., 6.} : std::vector{1.}) {
    stand.Wait(seconds);
    Show(app, longest);
  }
  for (int i = 0; i < kPresses; ++i) DoAnything(stand, chance);
  Show(app, longest);
  PopupManager::AllClose_PopUp();
  if (made.GetKind() != Template::Kind::Popup || stand.game.IsChangingScene()) stand.GoTo("MainScene");
}

// The late player goes round and round through all screens and modes, in one game with its window, and presses what he
// finds there. The label has for each round the resident megabytes at its end, and the least that was allocated
// during it; the growth is that of the latter, in a round of the second half. The longest picture shows whether the
// atlas still serves who has seen all.
void Memory(benchmark::State& state) {
  malloc_trim(0);  // what other benchmarks have left
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  App app(stand.world, {.title = "memory"});
  Random chance(1);
  const auto minutes = [&] { return static_cast<double>(stand.world.FrameCount()) * kFrameTime / 60; };
  std::vector<double> allocated;
  std::string label;
  double most = 0, longest = 0;
  for (auto _ : state) {
    while (minutes() < static_cast<double>(state.range()) || std::ssize(allocated) < kLeastRounds) {
      double least = std::numeric_limits<double>::max();
      for (const std::string& name : ChosenScreenNames()) {
        if (name == "LoadingScene") continue;  // no way leads back to the title
        Visit(stand, app, Template::Of(name), chance, longest);
        most = std::max(most, Resident());
        least = std::min(least, Allocated());
      }
      allocated.push_back(least);
      label += Format("{0:0}/{1:0.0}  ", Resident(), allocated.back());
    }
  }
  const size_t half = allocated.size() / 2;
  state.counters["minutes"] = minutes();
  state.counters["most_MB"] = most;
  state.counters["longest_picture_ms"] = 1000 * longest;
  state.counters["growth_MB"] = (allocated.back() - allocated.end()[-1 - half]) / static_cast<double>(half);
  state.SetLabel(label);
}
BENCHMARK(Memory)->ArgName("minutes")->Arg(60)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
