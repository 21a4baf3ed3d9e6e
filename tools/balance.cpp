// Holds the scripted player to the plan for a year, and measures how strong he is on the way. Bosses of that strength
// keep a player who is left alone to the plan, because most of his growth takes time and not only stages: who is ahead
// waits for cover stones and levels, and who is behind has them already.
#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "battle/stage/stage_monster.h"
#include "engine/base/numbers.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"
#include "simulation_report.h"
#include "stand/scripted_game.h"
#include "workbench.h"

using namespace engine;
using curves::Point;

namespace {

// Up to here the curves are set by hand, together with the quests of the first hour.
constexpr double kSetByHand = 120;
// When he is measured: at the end of visits, which are counted from 0.
constexpr int kVisits[]{1, 2, 3, 5, 8, 11, 14, 17, 20, 26, 32, 41, 53, 71, 89, 110, 134};
constexpr int kLaterEvery = 30, kLastVisit = 1094;

// The stage at which he should stand at a time. What was due while he was away comes with his next visit.
int DueStage(double seconds) {
  constexpr double kBetween = ScriptedGame::kBetweenVisits, kInTime = 30 * 60;
  if (seconds >= kBetween) seconds = std::floor(seconds / kBetween) * kBetween + kInTime;
  return std::clamp(static_cast<int>(std::lround(curves::PlannedStage(seconds))), 1, curves::kStages);
}

// Lets a boss fall to one hit when its time has come. Until then none can be beaten, and the player's tries show how
// much he can strike off.
class Gate {
 public:
  explicit Gate(ScriptedGame& run) : run_(run), stage_(run.game.Of<Stage>()) {}

  Point Best() const { return best_; }  // the stage of his last try, and the power of his best one so far

  void EachFrame() {
    if (const auto* boss = dynamic_cast<Boss_Monster*>(CreateMonster::Current())) {
      if (boss->MaxHealth == unbeaten_) left_ = boss->Health.Get();
      return;
    }
    if (left_ && *left_ < unbeaten_) {
      best_ = {static_cast<double>(stage_.current_Stage), std::max(best_.value, Power(unbeaten_ - *left_))};
    }
    left_.reset();
    if (run_.Played() >= next_look_) due_ = DueStage(run_.Played()), next_look_ = run_.Played() + 1;
    const int now = stage_.current_Stage;
    if (now <= stage_.MaxStage) stage_.Bossmonsters[now - 1].Health = now < due_ ? BigInteger(1) : unbeaten_;
  }

 private:
  ScriptedGame& run_;
  Stage& stage_;
  const BigInteger unbeaten_ = curves::FromPower(380);
  std::optional<BigInteger> left_;
  Point best_{};
  int due_ = 1;
  double next_look_ = 0;
};

// After the stage `before`, the curve goes straight to the point, and on from there as steeply as it did.
void Correct(std::vector<Point>& curve, double before, Point point) {
  constexpr double kNear = 1.02;  // an old point so close behind the new one would make a step
  const double shift = point.value - curves::OnLines(curve, point.at);
  std::erase_if(curve, [&](const Point& old) { return old.at > before && old.at < point.at * kNear; });
  const auto later = std::ranges::upper_bound(curve, point.at, {}, &Point::at);
  for (Point& old : std::ranges::subrange(later, curve.end())) old.value += shift;
  curve.insert(later, point);
}

// Where bosses follow each leap of a strength, a stretch comes after it in which any gain brings a hundred stages. So
// each point becomes the mean of the stages around it.
std::vector<Point> Smooth(const std::vector<Point>& curve) {
  constexpr double kReach = 0.1;  // of the stage, to both sides
  constexpr int kSteps = 20;
  std::vector<Point> smooth = curve;
  for (Point& point : smooth) {
    const double reach = std::min({kReach * point.at, point.at - kSetByHand, curve.back().at - point.at});
    if (reach <= 0) continue;
    double sum = 0;
    for (int step = -kSteps; step <= kSteps; ++step) sum += curves::OnLines(curve, point.at + reach * step / kSteps);
    point.value = sum / (2 * kSteps + 1);
  }
  return smooth;
}

// The modes' opponents follow the curves, and what he wins from them is part of his strength.
void ChangeCharts(const std::function<void()>& change) {
  std::vector<int> versions;
  for (const Chart* chart : Chart::All()) versions.push_back(chart->Version());
  change();
  for (auto before = versions.begin(); const Chart* chart : Chart::All()) {
    if (chart->Version() != *before++) chart->Read(chart->MakeRows());
  }
}

void Print(std::string_view name, const std::vector<Point>& curve) {
  std::cout << "const std::vector<Point> " << name << "{";
  for (const Point& point : Smooth(curve)) std::cout << Format("{{{0}, {1:0.00}}}, ", point.at, point.value);
  std::cout << "};" << std::endl;
}

}  // namespace

int Balance(const Arguments& arguments) {
  if (arguments.Has("shares")) return Shares(arguments);
  ScriptedGame run(arguments.ForStand(), ScriptedGame::Pace::ThreeVisitsADay);
  SimulationReport report(run);
  Gate gate(run);
  run.each_frame = [&] { gate.EachFrame(); };

  std::vector<double> times;
  std::vector<int> visits(std::begin(kVisits), std::end(kVisits));
  while (visits.back() < kLastVisit) visits.push_back(visits.back() + kLaterEvery);
  for (const int visit : visits) times.push_back((visit + 1) * ScriptedGame::kBetweenVisits);
  curves::PlannedHero& hero = curves::Hero();
  const CalculateManager& stats = run.game.Of<CalculateManager>();
  double before = kSetByHand;
  for (const double time : times) {
    if (time > arguments.Number("days", 366) * 86'400) break;
    run.PlayUntil(time);
    const auto [at, strength] = gate.Best();
    if (at <= before) continue;
    ChangeCharts([&] {
      Correct(hero.strength, before, {at, strength});
      Correct(hero.bare_hit, before,
              {at, Power(stats.Get_Damage_Cal(false, true) * stats.Get_Critical_Damage_Cal() / 100)});
      Correct(hero.health, before, {at, Power(stats.Get_HP())});
      Correct(hero.exp_bonus, before, {at, std::log10(stats.Get_Exp_Cal() / 100)});
    });
    before = at;
    Json line = report.Whole();
    line["measured"] = {at, strength, curves::OnLines(hero.health, at), curves::OnLines(hero.exp_bonus, at),
                        curves::OnLines(hero.bare_hit, at)};
    std::cerr << line.dump() << std::endl;
  }
  Print("kStrength", hero.strength);
  Print("kBareHit", hero.bare_hit);
  Print("kHealth", hero.health);
  Print("kExpBonus", hero.exp_bonus);
  return 0;
}
