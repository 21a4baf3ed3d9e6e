// Holds the scripted player to the plan for a year, and measures how strong he is on the way. Bosses of that strength
// keep a player who is left alone to the plan, because most of his growth takes time and not only stages: who is ahead
// waits for cover stones and levels, and who is behind has them already.
#include "battle/hero/player_animation.h"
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

// Up to here the curves are set by hand, for a hero who has found none of the gifts that wait for a new player.
constexpr double kBareStages = 5;
// When he is measured: in the first hour, and then at the end of visits, which are counted from 0.
constexpr double kMinutes[]{5, 10, 20, 30, 45, 59.5};
constexpr int kVisits[]{1,   2,   3,   5,   8,   11,  14,  17,  20,  26,  32,  41,  53,  71,  89,  110, 140,
                        170, 200, 240, 280, 320, 360, 410, 460, 520, 580, 650, 720, 800, 890, 990, 1095};

// The stage at which he should stand at a time. What was due while he was away comes with his next visit.
int DueStage(double seconds) {
  constexpr double kBetween = ScriptedGame::kBetweenVisits, kInTime = 30 * 60;
  if (seconds >= kBetween) seconds = std::floor(seconds / kBetween) * kBetween + kInTime;
  return std::clamp(static_cast<int>(std::lround(curves::PlannedStage(seconds))), 1, curves::kStages);
}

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

  double Measured() const { return MeanHit() + hits_; }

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

// After the stage `before`, the curve goes straight to the point, and on from there as steeply as it did.
void Correct(std::vector<Point>& curve, double before, Point point) {
  const double shift = point.value - curves::OnLines(curve, point.at);
  std::erase_if(curve, [&](const Point& old) { return old.at > before && old.at <= point.at; });
  const auto later = std::ranges::upper_bound(curve, point.at, {}, &Point::at);
  for (Point& old : std::ranges::subrange(later, curve.end())) old.value += shift;
  curve.insert(later, point);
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
  for (const Point& point : curve) std::cout << Format("{{{0}, {1:0.00}}}, ", point.at, point.value);
  std::cout << "};" << std::endl;
}

}  // namespace

int Balance(const Arguments& arguments) {
  ScriptedGame run(arguments.ForStand(), ScriptedGame::Pace::ThreeVisitsADay);
  SimulationReport report(run);
  Stage& stage = *run.game.stage;
  Strength strength;
  run.each_frame = [&] { strength.Watch(); };
  run.wants_boss = [&] {
    constexpr int kAhead = 5;       // stages that he may pass until he is asked again
    constexpr double kWeaker = 0.2;  // so that he always wins
    const double now = strength.Now();
    for (int of = stage.current_Stage; of <= std::min(stage.current_Stage + kAhead, stage.MaxStage); ++of) {
      SetHealth(stage, of, now - kWeaker);
    }
    return stage.current_Stage < DueStage(run.Played());
  };

  std::vector<double> times;
  for (const double minutes : kMinutes) times.push_back(minutes * 60);
  for (const int visit : kVisits) times.push_back((visit + 1) * ScriptedGame::kBetweenVisits);
  curves::PlannedHero& hero = curves::Hero();
  double before = kBareStages;
  for (const double time : times) {
    if (time > arguments.Number("days", 366) * 86'400) break;
    run.PlayUntil(time);
    const double at = stage.current_Stage;
    if (at <= before) continue;
    ChangeCharts([&] {
      Correct(hero.strength, before, {at, std::max(strength.Measured(), curves::BossHealthPower(before))});
      Correct(hero.health, before, {at, Power(run.game.calculateManager->Get_HP())});
      Correct(hero.exp_bonus, before, {at, std::log10(run.game.calculateManager->Get_Exp_Cal() / 100)});
    });
    before = at;
    std::cerr << report.Whole().dump() << std::endl;
  }
  Print("kStrength", hero.strength);
  Print("kHealth", hero.health);
  Print("kExpBonus", hero.exp_bonus);
  return 0;
}
