#pragma once
#include "backend/subject.h"

namespace backend {

// What a date ends is gone for good, and clocks are sometimes wrong: a battery is empty, a year mistyped, a server
// leaps for two minutes. So a date that lies further from the last one than usual has to prove true first, and it has
// when the clock has gone on from there for a day. Until then the service ends seasons and deletes what is old as of
// the last date that held, and the game can take back what it has begun anew. Where the clock has fallen behind, the
// time goes on from that date meanwhile.
struct Date {
  Utc now;
  Utc proved;  // the same as now, or the last date that held
  Utc before;  // when this was last asked and held
};

// To be asked once a minute, and when the clock leaps. A step of up to `usual` proves nothing wrong.
Date DateBy(Context& context, Utc clock, std::chrono::days usual);

}  // namespace backend
