#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them; up to stage 120 they are set by hand, together with the first hour's quests. The
// curve is steep at first, as each system that a new player finds multiplies his strength, and then flattens. A year of
// `./dev simulate --visits` shows whether a player keeps to the plan.
const std::vector<Point> kStrength{
    {1, 3.10},      {5, 4.80},      {10, 7.00},     {20, 10.60},    {30, 13.10},    {40, 14.80},    {60, 16.90},
    {80, 18.70},    {100, 20.50},   {120, 22.40},   {288, 29.00},   {400, 41.50},   {469, 45.00},   {574, 50.00},
    {692, 54.70},   {786, 58.70},   {866, 62.60},   {936, 65.20},   {999, 69.00},   {1128, 75.00},  {1241, 80.80},
    {1391, 89.50},  {1567, 95.80},  {1793, 104.33}, {1990, 110.96}, {2245, 118.40}, {2514, 127.61}, {2824, 134.47},
    {3109, 145.00}, {3377, 153.46}, {3630, 163.25}, {3870, 168.02}, {4100, 176.12}, {4320, 186.88}, {4533, 194.19},
    {4738, 201.93}, {4937, 207.42}, {5130, 217.20}, {5318, 221.73}, {5501, 230.19}, {5680, 236.45}, {5855, 242.70},
    {6026, 249.18}, {6193, 254.35}, {6357, 262.75}, {6518, 268.38}, {6676, 273.94}, {6832, 279.36}, {6984, 284.15},
    {7135, 289.62}, {7283, 295.12}, {7429, 300.56}, {7572, 305.17}, {7714, 309.74}, {7854, 314.60}, {7992, 319.05},
    {8128, 323.40}, {8263, 327.80}, {8396, 332.20}};
const std::vector<Point> kBareHit{
    {1, 1.00},      {63, 11.73},    {83, 12.47},    {98, 13.11},    {288, 18.20},   {400, 27.38},   {469, 29.51},
    {574, 32.45},   {692, 35.28},   {786, 37.27},   {866, 39.25},   {936, 40.14},   {999, 42.23},   {1128, 44.53},
    {1241, 47.45},  {1391, 54.72},  {1567, 57.75},  {1990, 67.07},  {2514, 78.33},  {3109, 92.00},  {3630, 105.84},
    {4100, 115.16}, {4533, 127.84}, {4937, 134.80}, {5318, 143.60}, {5680, 153.05}, {6026, 161.19}, {6357, 170.14},
    {6676, 177.06}, {6984, 182.12}, {7283, 188.66}, {7572, 194.33}, {7854, 199.00}, {8128, 203.34}, {8396, 215.51}};
const std::vector<Point> kHealth{
    {1, 2.00},     {20, 3.00},    {40, 4.00},    {63, 7.50},    {83, 7.87},    {98, 8.06},    {288, 9.14},
    {400, 9.23},   {469, 9.29},   {574, 9.29},   {692, 9.31},   {786, 9.52},   {866, 9.62},   {936, 9.63},
    {999, 9.63},   {1128, 9.66},  {1241, 10.12}, {1391, 10.12}, {1567, 11.62}, {1990, 12.29}, {2514, 12.77},
    {3109, 13.33}, {3630, 14.12}, {4100, 14.50}, {4533, 16.32}, {4937, 16.62}, {5318, 17.23}, {5680, 18.12},
    {6026, 18.72}, {6357, 19.59}, {6676, 20.39}, {6984, 21.32}, {7283, 21.73}, {7572, 22.46}, {7854, 22.92},
    {8128, 23.39}, {8396, 23.45}};
const std::vector<Point> kExpBonus{{1, 1.83},    {288, 2.02},  {786, 2.06},  {1241, 2.08}, {2245, 2.20}, {3630, 2.30},
                                   {4738, 2.46}, {5680, 2.47}, {6518, 2.51}, {7283, 2.53}, {7992, 2.64}, {8396, 2.64}};

// {stage, seconds}, joined by straight lines between their logarithms. What is due by the end of a day has to come in
// its last visit, so the first day and the first week end a little earlier.
constexpr double kDay = 86'400;
constexpr Point kPlan[] = {{20, 300},          {100, 3600},       {400, 0.6875 * kDay},
                           {1000, 6.7 * kDay}, {2000, 30 * kDay}, {8400, 365 * kDay}};

constexpr Point kMinutes[] = {{1, 0.25},  {20, 0.3},  {100, 1},   {400, 5.5},
                              {1000, 21}, {2000, 42}, {4200, 66}, {8400, 109}};

// Two leaps are not ours to spread: the training ground opens at level 300, and its first day brings some two thousand
// levels; the first reward of fast growth, at 20,001, brings ten thousand. That level closes the first guide, so the
// first week stays below it. Level 10,000, which opens the tower, comes on the fifth day, when that guide asks for it.
constexpr Point kLevels[] = {{1, 1},         {20, 40},       {100, 220},     {130, 300},      {140, 2700},
                             {400, 4300},    {700, 7000},    {1000, 14'000}, {1150, 20'000},  {1190, 31'000},
                             {1350, 41'000}, {2000, 60'000}, {2900, 80'000}, {4200, 115'000}, {8400, 254'000}};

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

double PlannedStage(double seconds) {
  std::array<Point, std::size(kPlan)> logarithms;
  std::ranges::transform(kPlan, logarithms.begin(),
                         [](const Point& point) { return Point{std::log(point.value), std::log(point.at)}; });
  return std::exp(OnLines(logarithms, std::log(seconds)));
}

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
