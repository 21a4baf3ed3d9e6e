#include "server/charts/curves.h"

#include "engine/numbers.h"

namespace curves {

namespace {

// What `./dev balance` measured: the power of a boss's health by stage.
constexpr Point kBossHealth[] = {
    {1, 2.8},     {5, 4.2},     {20, 5.5},     {50, 7.45},    {100, 10.2},   {200, 14.2},
    {300, 18},    {500, 25.9},  {700, 34.1},   {800, 38.8},   {900, 43.8},   {1000, 47.9},
    {1200, 54.1}, {2400, 88.4}, {4200, 136.6}, {4400, 142.6}, {6000, 180.6}, {8400, 229.6},
};

// The power of the hero's health, from his health levels, his job and his armour.
constexpr Point kHeroHealth[] = {{1, 2}, {20, 3}, {100, 5}, {400, 7.5}, {1000, 8.3}, {4200, 11}, {8400, 15}};

constexpr double kHitsOfBoss = 12;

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

double Round(double value) {
  if (value == 0) return 0;
  const double unit = std::pow(10.0, std::floor(std::log10(std::abs(value))) - 3);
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

double GoldPower(double stage) {
  if (stage >= kPlatinumStage) return std::log10(200000) + (stage - kPlatinumStage) * std::log10(1.0037);
  return 1 + 3 * std::log10(stage) + stage * std::log10(1.097);
}

double BossHealthPower(double stage) { return OnLines(kBossHealth, stage); }

BigInteger HealthForHits(double stage, double hits) {
  return FromPower(BossHealthPower(stage) + std::log10(hits / kHitsOfBoss));
}

BigInteger BlowOf(double stage, double share) { return FromPower(OnLines(kHeroHealth, stage) + std::log10(share)); }

}  // namespace curves
