#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them; up to stage 40 they are set by hand, and the first hour's last bosses are a little
// stronger, since a free player is early there. A year of `./dev simulate --visits` shows whether a player keeps to the
// plan.
const std::vector<Point> kStrength{
    {1, 3.10},      {5, 4.50},      {20, 5.80},     {40, 6.90},     {63, 16.94},    {83, 18.91},    {98, 20.79},
    {120, 22.80},   {288, 27.24},   {400, 38.97},   {469, 44.90},   {574, 50.55},   {692, 55.00},   {786, 59.09},
    {866, 62.91},   {936, 65.07},   {999, 67.80},   {1128, 75.36},  {1241, 82.08},  {1391, 92.03},  {1567, 99.25},
    {1793, 108.25}, {1990, 114.32}, {2233, 122.16}, {2578, 134.16}, {2882, 141.55}, {3164, 149.23}, {3514, 164.19},
    {3839, 177.89}, {4145, 183.29}, {4435, 198.21}, {4778, 208.62}, {5105, 219.80}, {5477, 229.24}, {5832, 240.60},
    {6226, 254.04}, {6603, 266.19}, {7015, 279.44}, {7457, 295.51}, {7928, 311.01}, {8396, 318.99}};
const std::vector<Point> kBareHit{
    {1, 1.00},      {63, 11.73},    {83, 12.47},    {98, 13.11},    {288, 18.13},   {400, 24.30},   {469, 29.00},
    {574, 32.58},   {692, 34.86},   {786, 36.78},   {866, 38.41},   {936, 39.53},   {999, 41.41},   {1128, 43.91},
    {1241, 47.30},  {1391, 54.31},  {1567, 57.47},  {1793, 62.58},  {1990, 65.99},  {2233, 70.11},  {2578, 78.53},
    {2882, 83.73},  {3164, 87.75},  {3514, 99.76},  {3839, 107.08}, {4145, 108.26}, {4435, 116.44}, {4778, 121.38},
    {5105, 126.80}, {5477, 131.22}, {5832, 138.44}, {6226, 145.16}, {6603, 150.81}, {7015, 156.62}, {7457, 163.24},
    {7928, 171.12}, {8396, 177.85}};
const std::vector<Point> kHealth{
    {1, 2.00},     {20, 3.00},    {40, 4.00},    {63, 7.50},    {83, 7.87},    {98, 8.06},    {288, 9.10},
    {400, 9.26},   {469, 9.31},   {574, 9.36},   {692, 9.28},   {786, 9.35},   {866, 9.35},   {936, 9.38},
    {999, 9.41},   {1128, 9.59},  {1241, 9.74},  {1391, 11.60}, {1567, 11.90}, {1793, 11.98}, {1990, 12.08},
    {2233, 12.35}, {2578, 12.66}, {2882, 12.94}, {3164, 13.25}, {3514, 13.73}, {3839, 14.23}, {4145, 14.33},
    {4435, 16.25}, {4778, 16.38}, {5105, 16.86}, {5477, 17.23}, {5832, 17.80}, {6226, 18.47}, {6603, 19.08},
    {7015, 19.72}, {7457, 20.77}, {7928, 21.45}, {8396, 22.03}};
const std::vector<Point> kExpBonus{{1, 1.83},    {288, 2.01},  {692, 2.05},  {999, 2.08},  {1567, 2.10},
                                   {2578, 2.26}, {3839, 2.39}, {5105, 2.42}, {6603, 2.50}, {8396, 2.65}};

// {stage, seconds}, joined by straight lines between their logarithms. What is due by the end of a day has to come in
// its last visit, so the first day and the first week end a little earlier.
constexpr double kDay = 86'400;
constexpr Point kPlan[] = {{20, 300},          {100, 3600},       {400, 0.6875 * kDay},
                           {1000, 6.7 * kDay}, {2000, 30 * kDay}, {8400, 365 * kDay}};

double OnPlan(double Point::* from, double Point::* to, double at) {
  std::array<Point, std::size(kPlan)> logarithms;
  std::ranges::transform(kPlan, logarithms.begin(),
                         [=](const Point& point) { return Point{std::log(point.*from), std::log(point.*to)}; });
  return std::exp(OnLines(logarithms, std::log(at)));
}

constexpr Point kMinutes[] = {{1, 0.25},  {20, 0.3},  {100, 1},   {400, 5.5},
                              {1000, 21}, {2000, 42}, {4200, 66}, {8400, 109}};

// Two leaps are not ours to spread: the training ground opens at level 300, and its first day brings some two thousand
// levels; the first reward of fast growth, at 20,001, brings ten thousand. That level closes the first guide, so the
// first week stays below it.
constexpr Point kLevels[] = {{1, 1},         {20, 40},       {100, 220},      {130, 300},     {140, 2700},
                             {400, 4300},    {700, 8700},    {1000, 15'500},  {1150, 20'000}, {1190, 31'000},
                             {1350, 41'000}, {2000, 60'000}, {2900, 80'000}, {4200, 115'000}, {8400, 242'000}};

// The job by stage: the first seven ask for attack levels, the next forty for stat-attack levels, the others for floors
// of the altar of darkness.
constexpr Point kJobs[] = {{1, 0},   {3, 1},   {15, 2},  {60, 3},    {180, 4},
                           {330, 5}, {600, 6}, {900, 7}, {2350, 47}, {8400, 136}};

const BigInteger& PowerOfTen(size_t exponent) {
  static const std::vector<BigInteger> powers = [] {
    std::vector<BigInteger> all{1};
    while (all.size() < 400) all.push_back(all.back() * 10);
    return all;
  }();
  return powers.at(exponent);
}

}  // namespace

double OnLines(std::span<const Point> points, double at) {
  size_t next = 1;
  while (next + 1 < points.size() && points[next].at < at) ++next;
  const Point &from = points[next - 1], &to = points[next];
  return from.value + (to.value - from.value) * (at - from.at) / (to.at - from.at);
}

double Round(double value, int digits) {
  if (value == 0) return 0;
  const double unit = std::pow(10.0, std::floor(std::log10(std::abs(value))) - digits + 1);
  // A unit below 1 has no exact real, its inverse has.
  return unit >= 1 ? std::round(value / unit) * unit : std::round(value * std::round(1 / unit)) / std::round(1 / unit);
}

BigInteger FromPower(double power) {
  const double exponent = std::floor(power);
  if (exponent < 3) return static_cast<int>(std::round(std::pow(10.0, power)));
  return static_cast<int>(std::round(std::pow(10.0, power - exponent + 3))) *
         PowerOfTen(static_cast<size_t>(exponent) - 3);
}

double PlannedSeconds(double stage) { return OnPlan(&Point::at, &Point::value, stage); }
double PlannedStage(double seconds) { return OnPlan(&Point::value, &Point::at, seconds); }

double Minutes(double stage) { return OnLines(kMinutes, stage); }
double HeroLevel(double stage) { return OnLines(kLevels, stage); }

int Job(double stage) { return static_cast<int>(OnLines(kJobs, stage)); }

double JobAttackPower(int job) {
  // The attack that the attack level gives for which each of the first jobs asks.
  constexpr double kFirst[] = {98, 2453, 35262, 1218848, 325674708, 1022438713308, 2.1e18};
  return job <= 7 ? std::log10(kFirst[job - 1]) : std::log10(kFirst[6]) + (job - 7) * std::log10(1.2);
}

// A player has nearly the same income of them each day, so this price is what keeps a strong one from running away.
// It rises more slowly late, or most visits would pass without a promotion, and so without a stage.
int PromotionPrice(int tier) {
  constexpr int kLateTier = 300;
  return tier == 0 ? 0 : 60'000 + 6000 * std::min(tier, kLateTier) + 2500 * std::max(tier - kLateTier, 0);
}

double GoldPower(double stage) {
  if (stage >= kPlatinumStage) return std::log10(200000) + (stage - kPlatinumStage) * std::log10(1.0037);
  // The gold cave pays by the hero's damage, and a hundred times more where a monster has less gold than 500 times its
  // health. With less than this, only the cave would count. The first stages may be poor, as they are soon over.
  static constexpr Point kAboveBoss[] = {{1, -2}, {20, 1.5}, {21, 1.5}};
  // This line leads to the dearest stat levels, and ends at the gold exchange's rate.
  const auto steady = [](double at) { return 1 + 3 * std::log10(at) + at * std::log10(1.097); };
  return std::clamp(BossHealthPower(stage) + OnLines(kAboveBoss, stage), steady(stage), steady(kPlatinumStage - 1));
}

PlannedHero& Hero() {
  static PlannedHero hero{kStrength, kBareHit, kHealth, kExpBonus};
  return hero;
}

double BossHealthPower(double stage) { return OnLines(Hero().strength, stage); }

BigInteger HealthForHits(double stage, double hits) {
  return FromPower(BossHealthPower(stage) + std::log10(hits / kHitsOfBoss));
}

double TechniquePower(double stage) {
  // Levels are all that takes time in the first hour, so they count the most there.
  static constexpr Point kPowers[] = {{0, 0}, {20, 0.5}, {100, 4.5}, {140, 5.5}, {1000, 16}, {4200, 38}, {8400, 92}};
  return OnLines(kPowers, stage);
}

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(Hero().health, stage) + std::log10(share)); }

}  // namespace curves
