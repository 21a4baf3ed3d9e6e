#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// The curve is steep at first, as each system that a new player finds multiplies his strength, and then flattens. Up to
// stage 120 it is set by hand, together with the first hour's quests; beyond that it is what `./dev balance` prints,
// evened out. It is steep where one visit multiplies the strength, so that few bring more than four percent of the
// stages: at the prizes of the first weeks (1,150, 1,500 and 1,850) and at what opens at 4,100, 4,700 and 5,100. It is
// flat below 1,500 and 6,300, where a player without any gifts stands after a month and a year, so that he keeps three
// quarters of the plan. A year of `./dev simulate --visits` shows whether a player keeps to it.
const std::vector<Point> kStrength{
    {1, 3.10},      {5, 4.80},      {10, 7.00},     {20, 10.85},    {30, 13.10},    {40, 14.80},    {60, 16.90},
    {80, 18.70},    {100, 20.50},   {120, 22.20},   {288, 28.90},   {400, 32.30},   {469, 38.20},   {574, 44.90},
    {641, 47.05},   {711, 49.90},   {849, 53.50},   {935, 57.00},   {1056, 60.60},  {1156, 66.20},  {1184, 67.00},
    {1279, 68.80},  {1357, 73.10},  {1485, 77.00},  {1532, 79.80},  {1830, 87.90},  {1885, 89.80},  {1990, 91.90},
    {2245, 96.90},  {2310, 98.20},  {2375, 100.10}, {3109, 115.00}, {3870, 130.67}, {4095, 135.60}, {4210, 139.40},
    {4715, 148.30}, {4850, 152.60}, {5110, 157.00}, {5265, 160.60}, {6320, 174.64}, {6800, 183.36}, {7350, 193.90},
    {7830, 202.63}, {7950, 204.90}, {8055, 206.84}, {8285, 209.54}, {8396, 210.50}};
const std::vector<Point> kBareHit{
    {1, 1.00},      {63, 11.73},    {83, 12.47},    {98, 13.11},    {288, 19.71},  {400, 21.46},   {469, 23.38},
    {574, 28.67},   {725, 32.90},   {930, 37.70},   {1130, 41.72},  {1250, 44.35}, {1450, 48.76},  {1990, 56.97},
    {2245, 59.99},  {2490, 63.87},  {3630, 82.30},  {4105, 90.95},  {4533, 98.35}, {5555, 113.10}, {6485, 124.66},
    {7215, 136.43}, {7595, 141.94}, {7950, 147.00}, {8055, 148.41}, {8396, 150.99}};
const std::vector<Point> kHealth{{1, 2.00},     {20, 3.00},    {40, 4.00},    {63, 7.50},
                                 {83, 7.87},    {98, 8.06},    {288, 10.08},  {1250, 11.24},
                                 {1590, 13.45}, {2810, 14.92}, {3870, 16.49}, {4745, 18.81},
                                 {6800, 22.51}, {7710, 25.01}, {8170, 25.89}, {8396, 25.92}};
const std::vector<Point> kExpBonus{{1, 1.83},    {288, 2.02},  {930, 2.09},  {1335, 2.15}, {1450, 2.15},
                                   {1795, 2.26}, {2490, 2.34}, {3377, 2.48}, {4885, 2.66}, {5285, 2.67},
                                   {6800, 2.78}, {7830, 2.85}, {8396, 2.93}};

// {stage, seconds}, joined by straight lines between their logarithms. What is due by the end of a day has to come in
// its last visit, so the first day and the first week end a little earlier.
constexpr double kDay = 86'400;
constexpr Point kPlan[] = {{20, 300},         {100, 3600},        {400, 0.6875 * kDay}, {1150, 6.7 * kDay},
                           {2000, 30 * kDay}, {5000, 150 * kDay}, {6600, 200 * kDay},   {8400, 365 * kDay}};

constexpr Point kMinutes[] = {{1, 0.25},  {20, 0.3},  {100, 1},   {400, 5.5},
                              {1000, 21}, {2000, 42}, {4200, 66}, {8400, 109}};

// Two leaps are not ours to spread: the training ground opens at level 300, and its first day brings some two thousand
// levels; the first reward of fast growth, at 20,001, brings ten thousand. That level closes the first guide, so the
// first week stays below it. Level 10,000, which opens the tower, comes on the fifth day, when that guide asks for it.
constexpr Point kLevels[] = {{1, 1},         {20, 40},        {100, 220},      {130, 300},
                             {140, 2700},    {400, 4300},     {735, 7000},     {1130, 14'000},
                             {1270, 20'000}, {1300, 31'000},  {1425, 41'000},  {2000, 60'000},
                             {2900, 80'000}, {4200, 115'000}, {4700, 132'000}, {8400, 330'000}};

// The job by stage: the first seven ask for attack levels, the next forty for stat-attack levels, the others for floors
// of the altar of darkness.
constexpr Point kJobs[] = {{1, 0},   {3, 1},   {15, 2},    {60, 3},    {180, 4},   {330, 5},
                           {560, 6}, {690, 7}, {1000, 15}, {1300, 23}, {2350, 47}, {8400, 136}};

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
  // The next ones rise towards the soul attack that the weapon's enhancement brings in the second week, and then
  // towards that of the corroded runes, or both would come as leaps.
  static constexpr Point kLater[] = {{7, 18.322}, {20, 24.2}, {50, 24.9}, {136, 35}};
  return job <= 7 ? std::log10(kFirst[job - 1]) : OnLines(kLater, job);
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
  static constexpr Point kPowers[] = {{0, 0}, {20, 0.5}, {100, 4.5}, {140, 5.5}, {1000, 10.5}, {4200, 20}, {8400, 26}};
  return OnLines(kPowers, stage);
}

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(Hero().health, stage) + std::log10(share)); }

}  // namespace curves
