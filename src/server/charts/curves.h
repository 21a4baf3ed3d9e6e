#pragma once

// The curves that the charts share. All are computed as reals and rounded to four significant digits; what grows beyond
// a real's range is given by its decimal logarithm, its "power".
namespace curves {

struct Point {
  double at, value;
};
// The value on straight lines between the points; beyond the ends, the outer lines go on.
double OnLines(std::span<const Point> points, double at);

// Rows of levels 0 to `last`, made by `make(level)`.
template <typename Make>
auto Levels(int last, Make make) {
  std::vector<decltype(make(0))> rows;
  rows.reserve(last + 1);
  for (int level = 0; level <= last; ++level) rows.push_back(make(level));
  return rows;
}

// To so many significant digits, and to a whole number.
double Round(double value, int digits = 4);
BigInteger FromPower(double power);
template <typename T>
T Whole(double value) {
  const double whole = std::round(Round(value));
  if (whole >= std::ldexp(1.0, std::numeric_limits<T>::digits)) return std::numeric_limits<T>::max();
  return static_cast<T>(whole);
}

constexpr int kStages = 8400;
constexpr int kPlatinumStage = 4201;  // monsters pay platinum from here on

// The plan: the stage that a player with three visits a day should have reached so long after his start.
double PlannedStage(double seconds);

// How long a player should need for a stage, and his level and job when he reaches it.
double Minutes(double stage);
double HeroLevel(double stage);
int Job(double stage);
// The base attack of a job.
double JobAttackPower(int job);
// The cover stones for a promotion to this tier of the weapon.
int PromotionPrice(int tier);
// What a common monster pays, in gold or, from `kPlatinumStage` on, in platinum.
double GoldPower(double stage);

// A hero who keeps to the plan, in powers by stage. `./dev balance` measures him; run it again when a feature or a
// chart changes his strength.
struct PlannedHero {
  std::vector<Point> strength;  // what he strikes off a boss in its time
  std::vector<Point> bare_hit;  // a critical one, without technique, bonus attacks or anything else that follows
  std::vector<Point> health;
  std::vector<Point> exp_bonus;  // the factor on all exp
};
PlannedHero& Hero();  // only the measuring changes him

// The health of a stage's boss is the planned hero's strength.
double BossHealthPower(double stage);
// The armour of its monsters, which the planned hero's skills and traits take off them, and less of magic armour.
int ArmorAt(double stage);
int MagicArmorAt(double stage);
inline constexpr double kHitsOfBoss = 17;       // in his mean hits
inline constexpr double kMonstersToABoss = 16;  // it has so many times a monster's health
// A mode's opponent that falls to this many mean hits of a hero who stands at the stage.
BigInteger HealthForHits(double stage, double hits);
// The part of a hit's power that comes from the technique, for the modes in which techniques count for nothing.
double TechniquePower(double stage);
// A blow that takes this share of the health that a hero has at the stage.
BigInteger BlowOf(double stage, double share);

}  // namespace curves
