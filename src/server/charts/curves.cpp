#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them. A year of `./dev simulate --visits` shows whether a player keeps to the plan.
const std::vector<Point> kStrength{{1, 3.1},       {5, 4.5},       {20, 5.8},     {40, 6.9},     {63, 16.69},
                                   {83, 18.29},    {99, 19.93},    {288, 26.78},  {400, 38.83},  {469, 44.80},
                                   {574, 50.56},   {692, 55.02},   {786, 59.04},  {866, 62.92},  {936, 65.12},
                                   {999, 67.91},   {1128, 73.66},  {1241, 85.48}, {1391, 96.74}, {1567, 107.66},
                                   {1793, 113.56}, {1990, 120.83}, {4200, 172},   {8400, 280}};
const std::vector<Point> kHealth{
    {1, 2},       {20, 3},       {40, 4},       {63, 7.48},    {83, 7.84},    {99, 8.07},    {288, 9.01},  {400, 9.26},
    {469, 9.30},  {574, 9.37},   {692, 9.35},   {786, 9.34},   {866, 9.33},   {936, 9.36},   {999, 9.38},  {1128, 9.58},
    {1241, 9.68}, {1391, 11.65}, {1567, 11.84}, {1793, 11.93}, {1990, 12.24}, {4200, 14.10}, {8400, 18.10}};
const std::vector<Point> kExpBonus{{1, 1.83},    {19, 1.94},   {29, 1.94},   {44, 1.94},   {63, 1.94},   {83, 1.94},
                                   {99, 1.94},   {288, 2.00},  {400, 2.02},  {469, 2.03},  {574, 2.03},  {692, 2.04},
                                   {786, 2.06},  {866, 2.06},  {936, 2.07},  {999, 2.07},  {1128, 2.10}, {1241, 2.06},
                                   {1391, 2.07}, {1567, 2.10}, {1793, 2.13}, {1990, 2.15}, {8400, 2.15}};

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
                             {2000, 50'000}, {2900, 70'000}, {4200, 105'000}, {8400, 225'000}};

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
int PromotionPrice(int tier) { return tier == 0 ? 0 : 60'000 + 6000 * tier; }

double GoldPower(double stage) {
  if (stage >= kPlatinumStage) return std::log10(200000) + (stage - kPlatinumStage) * std::log10(1.0037);
  // The gold cave pays by the hero's damage, and a hundred times more where a monster has less gold than 500 times its
  // health. With less than this, only the cave would count. The first stages may be poor, as they are soon over.
  static constexpr Point kAboveBoss[] = {{1, -2}, {20, 1.5}, {21, 1.5}};
  // This line leads to the gold exchange's rate, and to the dearest stat levels.
  const double steady = 1 + 3 * std::log10(stage) + stage * std::log10(1.097);
  return std::max(steady, BossHealthPower(stage) + OnLines(kAboveBoss, stage));
}

PlannedHero& Hero() {
  static PlannedHero hero{kStrength, kHealth, kExpBonus};
  return hero;
}

double BossHealthPower(double stage) { return OnLines(Hero().strength, stage); }

BigInteger HealthForHits(double stage, double hits) {
  return FromPower(BossHealthPower(stage) + std::log10(hits / kHitsOfBoss));
}

double TechniquePower(double stage) {
  // Levels are all that takes time in the first hour, so they count the most there.
  static constexpr Point kPowers[] = {{0, 0}, {20, 0.5}, {100, 4.5}, {140, 5.5}, {1000, 16}, {4200, 53}, {8400, 108}};
  return OnLines(kPowers, stage);
}

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(Hero().health, stage) + std::log10(share)); }

}  // namespace curves
