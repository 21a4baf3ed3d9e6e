#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them; up to stage 120 they are set by hand, together with the first hour's quests. The
// curve is steep at first, as each system that a new player finds multiplies his strength, and then flattens. A year of
// `./dev simulate --visits` shows whether a player keeps to the plan.
const std::vector<Point> kStrength{
    {1, 3.10},      {5, 4.80},      {10, 7.00},     {20, 10.60},    {30, 13.10},    {40, 14.80},    {60, 16.90},
    {80, 18.70},    {100, 20.50},   {120, 22.40},   {288, 27.24},   {400, 41.78},   {574, 50.45},   {692, 55.04},
    {786, 59.01},   {866, 63.00},   {936, 65.48},   {999, 70.09},   {1107, 74.42},  {1241, 80.76},  {1391, 89.07},
    {1567, 94.47},  {1793, 103.86}, {1990, 110.27}, {2245, 117.76}, {2514, 124.76}, {2824, 134.63}, {3109, 141.51},
    {3377, 151.83}, {3630, 157.98}, {3870, 166.58}, {4100, 172.05}, {4320, 183.65}, {4533, 189.84}, {4738, 196.93},
    {4937, 202.61}, {5130, 209.62}, {5318, 214.45}, {5501, 219.34}, {5680, 224.49}, {5855, 230.66}, {6026, 237.21},
    {6193, 243.12}, {6357, 248.85}, {6518, 254.60}, {6676, 260.67}, {6832, 266.19}, {6984, 271.12}, {7135, 276.24},
    {7283, 280.85}, {7429, 286.51}, {7572, 291.61}, {7714, 296.60}, {7854, 301.34}, {7992, 306.15}, {8128, 310.27},
    {8263, 312.41}, {8398, 316.59}};
const std::vector<Point> kBareHit{{1, 1.00},      {63, 11.73},    {83, 12.47},    {98, 13.11},    {288, 18.13},
                                  {400, 26.70},   {574, 32.82},   {692, 34.88},   {786, 36.61},   {866, 38.49},
                                  {936, 39.96},   {999, 41.64},   {1107, 43.92},  {1241, 47.16},  {1391, 54.37},
                                  {1567, 57.15},  {2514, 76.76},  {3630, 100.96}, {4533, 122.73}, {5318, 136.70},
                                  {6026, 149.38}, {6676, 162.93}, {7283, 173.86}, {7854, 184.36}, {8398, 195.36}};
const std::vector<Point> kHealth{
    {1, 2.00},     {20, 3.00},    {40, 4.00},    {63, 7.50},    {83, 7.87},    {98, 8.06},    {288, 9.10},
    {400, 9.17},   {574, 9.28},   {692, 9.29},   {786, 9.38},   {866, 9.54},   {936, 9.60},   {999, 9.61},
    {1107, 9.66},  {1241, 10.56}, {1391, 11.71}, {1567, 12.03}, {2514, 12.74}, {3630, 14.05}, {4533, 16.20},
    {5318, 17.05}, {6026, 17.99}, {6676, 19.10}, {7283, 20.01}, {7854, 20.98}, {8398, 21.84}};
const std::vector<Point> kExpBonus{{1, 1.83}, {288, 2.01}, {400, 2.03}, {5130, 2.39}, {8398, 2.65}};

// {stage, seconds}, joined by straight lines between their logarithms. What is due by the end of a day has to come in
// its last visit, so the first day and the first week end a little earlier.
constexpr double kDay = 86'400;
constexpr Point kPlan[] = {{20, 300},          {100, 3600},       {400, 0.6875 * kDay},
                           {1000, 6.7 * kDay}, {2000, 30 * kDay}, {8400, 365 * kDay}};

constexpr Point kMinutes[] = {{1, 0.25},  {20, 0.3},  {100, 1},   {400, 5.5},
                              {1000, 21}, {2000, 42}, {4200, 66}, {8400, 109}};

// Two leaps are not ours to spread: the training ground opens at level 300, and its first day brings some two thousand
// levels; the first reward of fast growth, at 20,001, brings ten thousand. That level closes the first guide, so the
// first week stays below it.
constexpr Point kLevels[] = {{1, 1},         {20, 40},       {100, 220},     {130, 300},      {140, 2700},
                             {400, 4300},    {700, 8700},    {1000, 15'500}, {1150, 20'000},  {1190, 31'000},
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
