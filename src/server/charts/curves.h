#pragma once
#include "prelude.h"

// The curves that the charts share. All are computed as reals and rounded to four significant digits; what grows beyond
// a real's range is given by its decimal logarithm, its "power".
namespace curves {

struct Point {
  double at, value;
};
// The value on straight lines between the points; beyond the ends, the outer lines go on.
double OnLines(std::span<const Point> points, double at);

// To four significant digits, and to a whole number.
double Round(double value);
BigInteger FromPower(double power);
template <typename T>
T Whole(double value) {
  const double whole = std::round(Round(value));
  if (whole >= std::ldexp(1.0, std::numeric_limits<T>::digits)) return std::numeric_limits<T>::max();
  return static_cast<T>(whole);
}

constexpr int kStages = 8400;
constexpr int kPlatinumStage = 4201;  // monsters pay platinum from here on

// How long a player should need for a stage, and his level when he reaches it.
double Minutes(double stage);
double HeroLevel(double stage);
// What a common monster pays, in gold or, from `kPlatinumStage` on, in platinum.
double GoldPower(double stage);

// The health of a stage's boss is twelve mean hits of a hero who played `Minutes` at each stage before it.
double BossHealthPower(double stage);
// A mode's opponent that falls to this many mean hits of a hero who stands at the stage.
BigInteger HealthForHits(double stage, double hits);
// A blow that takes this share of the health that a hero has at the stage.
BigInteger BlowOf(double stage, double share);

}  // namespace curves
