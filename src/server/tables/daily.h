#pragma once
#include "server/tables/codec.h"

// The kinds of column for what he has once a day. Where the machine's date was ahead and has been set right, its
// midnight goes back with the calendar: else the next day would bring nothing. On a journey the date that he has had
// stays.

void GoBackWithTheDate(engine::ServerTime& midnight, int days_ahead);

template <int kDaysAhead>
struct Midnight : ByType {
  static void Read(const Json& json, engine::ServerTime& midnight) {
    ByType::Read(json, midnight);
    GoBackWithTheDate(midnight, kDaysAhead);
  }
};
using DayEnd = Midnight<1>;   // with which it begins anew
using LastDay = Midnight<0>;  // on which he has taken it

// A record with such a midnight.
template <auto day_end, typename Kind = JsonText>
struct WithDayEnd : Kind {
  template <typename T>
  static void Read(const Json& json, T& record) {
    Kind::Read(json, record);
    GoBackWithTheDate(record.*day_end, 1);
  }
};
