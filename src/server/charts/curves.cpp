#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them; up to stage 120 they are set by hand, together with the first hour's quests. The
// curve is steep at first, as each system that a new player finds multiplies his strength, and then flattens. A year of
// `./dev simulate --visits` shows whether a player keeps to the plan.
const std::vector<Point> kStrength{
    {1, 3.10},      {5, 4.80},      {10, 7.00},     {20, 10.60},    {30, 13.10},    {40, 14.80},    {60, 16.90},
    {80, 18.70},    {100, 20.50},   {120, 22.40},   {288, 27.72},   {400, 31.32},   {469, 36.29},   {574, 41.94},
    {692, 46.02},   {786, 48.45},   {866, 51.98},   {936, 53.10},   {999, 56.61},   {1128, 58.64},  {1241, 61.48},
    {1391, 69.98},  {1567, 77.29},  {1793, 80.71},  {1990, 86.00},  {2245, 90.62},  {2514, 98.44},  {2824, 104.42},
    {3109, 110.07}, {3377, 115.38}, {3630, 120.43}, {3870, 125.11}, {4100, 129.97}, {4320, 136.55}, {4533, 140.05},
    {4738, 145.88}, {4937, 148.31}, {5130, 154.32}, {5318, 156.73}, {5501, 162.53}, {5680, 164.98}, {5855, 167.95},
    {6026, 171.19}, {6193, 173.71}, {6357, 177.92}, {6518, 182.78}, {6676, 186.32}, {6832, 189.24}, {6984, 191.05},
    {7135, 193.66}, {7283, 196.54}, {7429, 199.71}, {7572, 202.71}, {7714, 206.16}, {7854, 208.36}, {7992, 209.63},
    {8128, 211.57}, {8263, 213.18}, {8396, 214.53}};
const std::vector<Point> kBareHit{{1, 1.00},      {63, 11.73},    {83, 12.47},    {98, 13.11},    {288, 17.91},
                                  {469, 22.08},   {692, 30.19},   {866, 33.60},   {999, 36.40},   {1241, 39.67},
                                  {1567, 48.26},  {1990, 53.35},  {2514, 61.44},  {3109, 71.11},  {3630, 79.11},
                                  {4100, 86.80},  {4533, 95.85},  {4937, 102.07}, {5318, 107.80}, {5680, 114.24},
                                  {6026, 119.54}, {6357, 125.37}, {6676, 133.04}, {6984, 136.16}, {7283, 140.40},
                                  {7572, 145.75}, {7854, 150.29}, {8128, 152.55}, {8396, 154.31}};
const std::vector<Point> kHealth{
    {1, 2.00},     {20, 3.00},    {40, 4.00},    {63, 7.50},    {83, 7.87},    {98, 8.06},    {288, 10.11},
    {469, 10.39},  {692, 10.60},  {866, 11.02},  {999, 11.10},  {1241, 11.52}, {1567, 13.59}, {1990, 14.00},
    {2514, 14.54}, {3109, 15.21}, {3630, 16.12}, {4100, 16.67}, {4533, 18.63}, {4937, 19.14}, {5318, 19.99},
    {5680, 20.96}, {6026, 21.53}, {6357, 22.25}, {6676, 23.01}, {6984, 24.05}, {7283, 24.59}, {7572, 25.53},
    {7854, 25.82}, {8128, 25.88}, {8396, 25.92}};
const std::vector<Point> kExpBonus{{1, 1.83},    {288, 2.02},  {786, 2.06},  {1241, 2.14}, {2245, 2.20}, {3630, 2.34},
                                   {4738, 2.48}, {5680, 2.56}, {6518, 2.59}, {7283, 2.59}, {7992, 2.64}, {8396, 2.70}};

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
  return job <= 7 ? std::log10(kFirst[job - 1]) : std::log10(kFirst[6]) + (job - 7) * std::log10(1.33);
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

int ArmorAt(double stage) {
  static constexpr Point kArmor[] = {{150, 0}, {300, 100}, {1000, 300}, {2000, 600}, {4200, 1500}, {8400, 2200}};
  return static_cast<int>(std::max(OnLines(kArmor, stage), 0.0));
}

int MagicArmorAt(double stage) { return ArmorAt(stage) / 10; }

BigInteger HealthForHits(double stage, double hits) {
  return FromPower(BossHealthPower(stage) + std::log10(hits / kHitsOfBoss));
}

double TechniquePower(double stage) {
  // Levels are all that takes time in the first hour, so they count the most there.
  static constexpr Point kPowers[] = {{0, 0}, {20, 0.5}, {100, 4.5}, {140, 5.5}, {1000, 10.5}, {4200, 20}, {8400, 28}};
  return OnLines(kPowers, stage);
}

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(Hero().health, stage) + std::log10(share)); }

}  // namespace curves
