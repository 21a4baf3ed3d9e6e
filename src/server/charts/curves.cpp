#include "server/charts/curves.h"

#include "engine/base/numbers.h"

namespace curves {

namespace {

// The power of a boss's health by stage, as `./dev balance` found it, a little evened out. A year of
// `./dev simulate --visits` shows whether a player keeps to the plan.
constexpr Point kBossHealth[] = {{1, 3.14},     {5, 4.56},     {20, 5.72},    {50, 6.72},    {100, 8.12},
                                 {200, 8.95},   {300, 10.27},  {400, 11.01},  {500, 12.90},  {600, 14.35},
                                 {700, 16.08},  {800, 19.16},  {900, 20.93},  {1000, 21.73}, {1200, 21.97},
                                 {1400, 22.15}, {1700, 22.38}, {2000, 22.46}, {2400, 22.71}, {3000, 23.06},
                                 {4200, 24.25}, {5000, 26.36}, {6000, 27.83}, {8400, 29.47}};

// The power of the hero's health, from his health levels, his job and his armour.
constexpr Point kHeroHealth[] = {{1, 2}, {20, 3}, {100, 5}, {400, 7.5}, {1000, 8.3}, {4200, 11}, {8400, 15}};

// The job by stage: the first seven ask for attack levels, the next forty for stat-attack levels, the others for floors
// of the altar of darkness.
constexpr Point kJobs[] = {{1, 0},   {3, 1},   {15, 2},  {60, 3},    {180, 4},
                           {330, 5}, {600, 6}, {900, 7}, {1200, 47}, {8400, 136}};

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

double Minutes(double stage) { return std::max(0.25, 1.33 * std::pow(stage / 100, 1.22)); }
double HeroLevel(double stage) { return 1 + 0.13 * std::pow(stage, 1.59); }

int Job(double stage) { return static_cast<int>(OnLines(kJobs, stage)); }

double JobAttackPower(int job) {
  // The attack that the attack level gives for which each of the first jobs asks.
  constexpr double kFirst[] = {98, 2453, 35262, 1218848, 325674708, 1022438713308, 2.1e18};
  return job <= 7 ? std::log10(kFirst[job - 1]) : std::log10(kFirst[6]) + (job - 7) * std::log10(1.2);
}

double GoldPower(double stage) {
  if (stage >= kPlatinumStage) return std::log10(200000) + (stage - kPlatinumStage) * std::log10(1.0037);
  return 1 + 3 * std::log10(stage) + stage * std::log10(1.097);
}

double BossHealthPower(double stage) { return OnLines(kBossHealth, stage); }

BigInteger HealthForHits(double stage, double hits) {
  return FromPower(BossHealthPower(stage) + std::log10(hits / kHitsOfBoss));
}

double TechniquePower(double stage) { return 0.052 * stage / 4; }

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(kHeroHealth, stage) + std::log10(share)); }

}  // namespace curves
