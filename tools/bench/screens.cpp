// Every popup, panel and scene, as the late player meets it for the first time. A row gives the time of the slowest and
// names those that come next. TEMPLATES=광산,Mine measures only those whose names contain one of these words.
// Each is measured once, so the machine's hiccups show as slow screens: measure these again alone. Off screen the time
// in which a display takes the finished picture doesn't count.
#include <benchmark/benchmark.h>

#include "bench/once.h"
#include "engine/objects/app.h"
#include "engine/objects/template.h"
#include "stand/chosen_screens.h"
#include "stand/stand.h"

namespace {

using namespace engine;
using Steady = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

constexpr int kOpeningFrames = 15, kMostOpeningFrames = 300;
constexpr int kFramesASecond = 60, kPicturesInARow = 3;
constexpr int kSceneSeconds = 8;
constexpr size_t kNamed = 6;

struct Times {
  std::string name;
  double opening = 0;        // the longest frame from the tap on, without drawing
  double opening_drawn = 0;  // the same with its picture, for which letters and drawings are made, by the wall's clock
  double opening_work = 0;   // what of that the game's own thread works
  double until_whole = 0;    // from the first picture to one that lacks nothing
  double frame = 0;          // without drawing, in the busiest second
  double picture = 0;        // by the wall's clock, as several threads fill it
  double picture_work = 0;   // of all these threads together
};

void TimeOpening(Stand& stand, App& app, const Template& made, Times& times) {
  const bool fades = made.GetKind() == Template::Kind::Scene && made.Name() != "LoadingScene";
  auto begin = Steady::now();
  double tap = Worked([&] { fades ? stand.game.InStartFadeAnim(made.Name()) : stand.OpenTemplate(made); });
  std::optional<Steady::time_point> first;
  bool whole = false;
  for (int i = 0; i < kOpeningFrames || stand.game.IsChangingScene() || (!whole && i < kMostOpeningFrames); ++i) {
    if (i > 0) begin = Steady::now();
    const double frame = std::exchange(tap, 0) + Worked([&] { stand.Frames(1); });
    times.opening = std::max(times.opening, frame);
    if (fades && stand.world.SceneName() != made.Name()) continue;  // the old scene is still there
    if (!first) first = begin;
    double worked = 0;
    const double waited = Timed(CLOCK_MONOTONIC, [&] { worked = Worked([&] { whole |= app.Draw(begin); }); });
    times.opening_drawn = std::max(times.opening_drawn, frame + waited);
    times.opening_work = std::max(times.opening_work, frame + worked);
    if (!whole) times.until_whole = Duration(Steady::now() - *first).count() + kFrameTime;
    std::this_thread::sleep_until(begin + Duration(kFrameTime));  // other threads get the time that a player gives them
  }
}

void TimeASecond(Stand& stand, App& app, Times& times) {
  constexpr int kUndrawn = kFramesASecond - kPicturesInARow;
  times.frame = std::max(times.frame, Worked([&] { stand.Frames(kUndrawn); }) / kUndrawn);
  app.Paint();  // what the frames between would have made
  std::array<double, kPicturesInARow> waited, worked;
  for (int i = 0; i < kPicturesInARow; ++i) {
    stand.Frames(1);
    worked[i] = Timed(CLOCK_PROCESS_CPUTIME_ID, [&] { waited[i] = Timed(CLOCK_MONOTONIC, [&] { app.Draw(); }); });
  }
  const auto median = [](auto& all) {
    std::ranges::sort(all);
    return all[all.size() / 2];
  };
  times.picture = std::max(times.picture, median(waited));
  times.picture_work = std::max(times.picture_work, median(worked));
}

// Each has a game and a window of its own, which have shown nothing but the main scene.
Times Measure(const Template& made) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  App app(stand.world, {.title = made.Name()});
  app.Paint();
  app.Draw();
  Times times{.name = made.Name()};
  TimeOpening(stand, app, made, times);
  const int seconds = made.GetKind() == Template::Kind::Scene ? kSceneSeconds : 1;
  for (int i = 0; i < seconds; ++i) TimeASecond(stand, app, times);
  return times;
}

void EveryScreen(benchmark::State& state, double Times::* figure) {
  static std::vector<Times> all;
  if (all.empty()) {
    for (const std::string& name : ChosenScreenNames()) all.push_back(Measure(Template::Of(name)));
  }
  std::ranges::sort(all, std::greater(), figure);
  for (auto _ : state) state.SetIterationTime(all.front().*figure);
  std::string slowest;
  for (const Times& times : all | std::views::take(kNamed)) {
    slowest += Format("{0} {1:0.###}  ", times.name, times.*figure * 1000);
  }
  state.SetLabel(slowest);
  state.counters["median_ms"] = all[all.size() / 2].*figure * 1000;
  state.counters["p95_ms"] = all[all.size() / 20].*figure * 1000;
}

BENCHMARK_CAPTURE(EveryScreen, Opening, &Times::opening)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, OpeningDrawn, &Times::opening_drawn)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, OpeningWork, &Times::opening_work)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, UntilWhole, &Times::until_whole)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, Frame, &Times::frame)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, Picture, &Times::picture)->Apply(Once);
BENCHMARK_CAPTURE(EveryScreen, PictureWork, &Times::picture_work)->Apply(Once);

}  // namespace
