#include <sys/wait.h>
#include <unistd.h>

#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "battle/stage/stage_monster.h"
#include "engine/base/numbers.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/curves.h"
#include "stand/scripted_game.h"
#include "workbench.h"

using namespace engine;
using curves::Point;

namespace {

constexpr double kDay = 86'400;

// When a player should reach a stage, both by their logarithms: 20 after 5 minutes, 100 after an hour, 400 after a day,
// 1,000 after a week, 2,000 after a month, and the last one after a year. What is due before a visit's end has to come
// in it, so the days end a little earlier.
const std::array kPlan{
    Point{std::log10(20), std::log10(300)},           Point{std::log10(100), std::log10(3'600)},
    Point{std::log10(400), std::log10(0.665 * kDay)}, Point{std::log10(1'000), std::log10(6.7 * kDay)},
    Point{std::log10(2'000), std::log10(30 * kDay)},  Point{std::log10(8'400), std::log10(365 * kDay)},
};
double PlannedSeconds(double stage) { return std::pow(10, curves::OnLines(kPlan, std::log10(stage))); }

// The same for a player who pays visits: what is due while he is away comes in the first half hour of his next one.
double DueSeconds(double stage) {
  constexpr double kBetween = ScriptedGame::kBetweenVisits, kInTime = 30 * 60;
  const double planned = PlannedSeconds(stage);
  if (planned <= ScriptedGame::kFirstVisit) return planned;
  return std::ceil((planned - kInTime) / kBetween) * kBetween + kInTime;
}

// The stages between which the health lies on straight lines, and those at which he has to keep to the plan.
constexpr double kPoints[]{1,   5,     20,    50,    100,   200,   300,   400,   500,   600,   700,   800,
                           900, 1'000, 1'200, 1'400, 1'700, 2'000, 2'400, 3'000, 4'200, 5'000, 6'000, 8'400};
constexpr double kFitted[]{20, 100, 400, 1'000, 2'000, 4'200, 8'400};

double Power(const BigInteger& value) {
  const std::string digits = value.str();
  return std::log10(std::stod("0." + digits.substr(0, 15))) + static_cast<double>(digits.size());
}

// The power of what the hero can strike off a boss in its time: his mean hit, and how many of them his last fights were
// worth.
class Strength {
 public:
  double Now() {
    if (--rest_ <= 0) {
      rest_ = 10;
      mean_ = MeanHit();
    }
    return mean_ + hits_;
  }

  // Follows the fights; to be called each frame.
  void Watch() {
    const auto* boss = dynamic_cast<Boss_Monster*>(CreateMonster::Current());
    if (boss) {
      if (seconds_ == 0) mean_of_fight_ = MeanHit();
      seconds_ += kFrameTime;
      left_ = boss->Health.Get();
      health_ = boss->MaxHealth;
    } else if (seconds_ > 0) {
      const int stage = GameManager::instance->stage->current_Stage;
      const BigInteger dealt = stage != stage_ ? health_ : health_ - left_;
      if (seconds_ > 3 && dealt > 0) hits_ += 0.1 * (Power(dealt) + std::log10(10 / seconds_) - mean_of_fight_ - hits_);
      stage_ = stage;
      seconds_ = 0;
    }
  }

 private:
  static double MeanHit() {
    constexpr int kRolls = 200;
    PlayerAnimation& hero = *World::Get().Find<PlayerAnimation>();
    const CalculateManager& stats = *GameManager::instance->calculateManager;
    BigInteger sum = 1;
    for (int i = 0; i < kRolls; ++i) {
      ::Hits hits;
      hero.SumDamage_Add(hits, stats.sword_Damage_Percent);
      for (const Dmage_info& hit : hits) sum += hit.Damage;
    }
    return Power(sum * std::max(stats.sword_Damage_Count, 1)) - std::log10(kRolls);
  }

  double hits_ = std::log10(curves::kHitsOfBoss), mean_ = 0, mean_of_fight_ = 0;
  int rest_ = 0, stage_ = 1;
  double seconds_ = 0;
  BigInteger health_, left_;
};

void SetHealth(Stage& stage, int of, double power) {
  stage.Bossmonsters[of - 1].Health = curves::FromPower(power);
  stage.monsters[of - 1].Health = curves::FromPower(std::max(power - std::log10(curves::kMonstersToABoss), 0.0));
}

// When a player reaches the stage who has to overcome these bosses; or the end, when he doesn't before it.
double ReachedAt(const Arguments& arguments, std::span<const Point> bosses, int last, double end) {
  ScriptedGame run(arguments.ForStand(), ScriptedGame::Pace::ThreeVisitsADay);
  Stage& stage = *run.game.stage;
  for (int of = 1; of <= stage.MaxStage; ++of) SetHealth(stage, of, curves::OnLines(bosses, of));
  while (stage.current_Stage < last && run.Played() < end) run.PlayUntil(run.Played() + 10);
  return std::min(run.Played(), end);
}

// Plays at the same time. There is one game in a process, so each is a child of this one and answers with reals.
template <typename Play>
std::vector<double> InChildren(std::span<const double> values, Play play) {
  std::vector<int> answers;
  for (const double value : values) {
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("no pipe");
    if (fork() == 0) {
      const std::vector<double> results = play(value);
      const auto size = static_cast<ssize_t>(results.size() * sizeof(double));
      _exit(write(ends[1], results.data(), size) == size ? 0 : 1);
    }
    close(ends[1]);
    answers.push_back(ends[0]);
  }
  std::vector<double> results;
  for (const int answer : answers) {
    double result;
    while (read(answer, &result, sizeof result) == sizeof result) results.push_back(result);
    close(answer);
  }
  for (size_t i = 0; i < values.size(); ++i) wait(nullptr);
  return results;
}

// The power of what the hero can strike off each stage's boss when he meets it as planned.
std::vector<double> MeetAsPlanned(const Arguments& arguments) {
  ScriptedGame run(arguments.ForStand(), ScriptedGame::Pace::ThreeVisitsADay);
  Stage& stage = *run.game.stage;
  std::vector<double> powers;
  Strength strength;
  run.each_frame = [&] { strength.Watch(); };
  run.wants_boss = [&] {
    const double now = strength.Now();
    powers.resize(stage.current_Stage, now);
    powers.back() = now;
    for (int of = stage.current_Stage; of <= std::min(stage.current_Stage + 5, stage.MaxStage); ++of) {
      SetHealth(stage, of, now - 0.2);  // so that he always wins
    }
    return run.Played() >= PlannedSeconds(stage.current_Stage);
  };
  while (stage.current_Stage < stage.MaxStage) run.PlayUntil(run.Played() + 600);
  return powers;
}

// How much stronger bosses may be so that he still comes in time: first a wide look around the guess, then a finer one.
template <typename Time>
double MostInTime(double guess, double due, Time time_with) {
  constexpr int kTries = 8;
  double from = guess - 0.4, step = 0.1;
  for (bool found = false; step > 0.01;) {
    std::vector<double> values;
    for (int i = 0; i < kTries; ++i) values.push_back(from + i * step);
    const std::vector<double> times = InChildren(values, [&](double by) { return std::vector{time_with(by)}; });
    if (times.size() != kTries) throw std::runtime_error("a game has failed");
    const auto in_time = std::ranges::count_if(times, [&](double time) { return time <= due; });
    if (found || (in_time > 0 && in_time < kTries)) {
      found = true;
      from += std::max<double>(in_time - 1, 0) * step;
      step /= kTries;
    } else {
      from += (in_time == 0 ? 1 - kTries : kTries - 1) * step;
    }
  }
  return from;
}

}  // namespace

int Balance(const Arguments& arguments) {
  const std::vector<double> met = InChildren(std::array{0.}, [&](double) { return MeetAsPlanned(arguments); });
  // The bosses that follow from it, stronger by so much from stage to stage.
  const auto bosses = [&](std::vector<Point> by) {
    by.push_back({by.back().at + 1, by.back().value});
    std::vector<Point> curve;
    for (const double at : kPoints) {
      const double least = curve.empty() ? 0 : curve.back().value;  // no boss is weaker than the one before
      curve.push_back({at, std::max(met.at(static_cast<size_t>(at) - 1) + curves::OnLines(by, at), least)});
    }
    return curve;
  };
  std::vector<Point> shifts{{1, -0.1}};
  for (const double at : kFitted) {
    shifts.push_back({at, MostInTime(shifts.back().value, DueSeconds(at), [&](double by) {
                        std::vector<Point> trial = shifts;
                        trial.push_back({at, by});
                        return ReachedAt(arguments, bosses(trial), static_cast<int>(at), DueSeconds(at) * 1.2);
                      })});
    std::cerr << Format("stage {0}: 10^{1:0.00} times what was measured\n", at, shifts.back().value);
  }
  std::cout << "constexpr Point kBossHealth[] = {";
  for (const Point& point : bosses(shifts)) std::cout << Format("{{{0}, {1:0.00}}}, ", point.at, point.value);
  std::cout << "};" << std::endl;
  return 0;
}
