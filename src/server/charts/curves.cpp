#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// As `./dev balance` prints them. A year of `./dev simulate --visits` shows whether a player keeps to the plan.
const std::vector<Point> kStrength{{1, 3.10}, {5, 4.70}, {20, 11.24}, {29, 12.75}, {51, 14.54}, {64, 15.72}, {86, 17.18}, {95, 18.15}, {289, 25.57}, {400, 34.40}, {471, 37.02}, {575, 45.87}, {694, 49.96}, {786, 54.72}, {867, 57.91}, {937, 59.48}, {1000, 61.50}, {1131, 68.33}, {1243, 77.80}, {1393, 83.67}, {1569, 88.57}, {1795, 96.17}, {1991, 104.67}, {4200, 179.23}, {8400, 269.23}};
const std::vector<Point> kHealth{{1, 2.00}, {5, 3.00}, {20, 6.94}, {29, 7.25}, {51, 7.37}, {64, 7.53}, {86, 7.82}, {95, 7.88}, {289, 8.99}, {400, 9.25}, {471, 9.32}, {575, 9.33}, {694, 9.34}, {786, 9.52}, {867, 9.51}, {937, 9.51}, {1000, 9.54}, {1131, 9.62}, {1242, 9.82}, {1243, 9.82}, {1393, 9.86}, {1569, 11.62}, {1795, 11.95}, {1991, 12.04}, {4200, 13.90}, {8400, 17.90}};
const std::vector<Point> kExpBonus{{1, 1.83}, {20, 1.94}, {29, 1.94}, {51, 1.94}, {64, 1.94}, {86, 1.94}, {95, 1.94}, {289, 1.96}, {400, 1.98}, {471, 1.99}, {575, 2.00}, {694, 2.01}, {786, 2.03}, {867, 2.03}, {937, 2.03}, {1000, 2.04}, {1131, 2.05}, {1242, 2.01}, {1243, 2.01}, {1393, 1.97}, {1569, 1.98}, {1795, 2.00}, {1991, 2.03}, {8400, 2.03}};

// {stage, seconds}, joined by straight lines between their logarithms. What is due by the end of a day has to come in
// its last visit, so the first day and the first week end a little earlier.
constexpr double kDay = 86'400;
constexpr Point kPlan[] = {{20, 300},           {100, 3600},       {400, 0.6875 * kDay},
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
// levels; the first reward of fast growth, at 20,001, brings ten thousand. That level closes the first guide, so the first
// week stays below it.
constexpr Point kLevels[] = {{1, 1},         {20, 40},       {100, 220},     {130, 300},      {140, 2700},
                             {400, 4300},    {700, 8700},    {1000, 15'500}, {1150, 20'000},  {1190, 31'000},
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
