#pragma once
#include "backend/subject.h"

namespace backend {

// What a date ends is gone for good, and clocks are sometimes wrong: a battery is empty, a year mistyped, a server
// leaps for two minutes. So a date that lies further from the last one than usual has to prove true first, and it has
// when the clock has gone on from there for a day. Until then the time goes on from the last date that held for all
// that ends seasons and deletes what is old, and for everything where the clock has fallen behind. The game can take
// back what it has begun anew.
struct Date {
  Utc now;
  Utc proved;  // the same as the clock, or the time that goes on meanwhile
  Utc before;  // when this was last asked and held
};

// The steps of the clock in which nobody sees a wrong date. A server looks at it every minute, while a player's device
// sleeps for days.
constexpr std::chrono::days kLongestAbsence(10), kServerStep(2);

// To be asked once a minute, and when the clock leaps. A step of up to `usual` proves nothing wrong. Who has watched
// the clock run knows when it `has_leapt` again, and hasn't gone on. A server's date that is in doubt stays so, whoever
// looks anew.
Date DateBy(Context& context, Utc clock, std::chrono::days usual, bool has_leapt = false);

}  // namespace backend
