#pragma once
#include "prelude.h"

namespace engine {

using Utc = std::chrono::sys_time<std::chrono::milliseconds>;

// A date and time of the game's server, whose clock is nine hours ahead of UTC. It is a type of its own, so that it
// can't be mixed with the device's. Without a value it is the first day of year 1; sums stop at the years 1 and 9999.
class ServerTime {
 public:
  constexpr ServerTime() = default;
  ServerTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static ServerTime FromUtc(Utc utc);
  // "2026-12-26T05:03:26.120Z", with an offset, or without a zone, which means the server's own time.
  static std::optional<ServerTime> Parse(std::string_view text);

  Utc ToUtc() const;
  // As UTC with milliseconds: "2026-12-26T05:03:26.120Z".
  std::string ToText() const;

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  int DayOfWeek() const;  // 0 is Sunday
  int DayOfYear() const;  // from 1

  ServerTime Date() const;  // the same day's midnight
  ServerTime AddSeconds(double seconds) const;
  ServerTime AddMinutes(double minutes) const { return AddSeconds(minutes * 60); }
  ServerTime AddHours(double hours) const { return AddSeconds(hours * 3600); }
  ServerTime AddDays(double days) const { return AddSeconds(days * 86400); }
  ServerTime AddMonths(int months) const;

  // The seconds from `other` to this.
  double operator-(ServerTime other) const { return static_cast<double>(milliseconds_ - other.milliseconds_) / 1000; }
  auto operator<=>(const ServerTime&) const = default;

 private:
  static constexpr int64_t kFirst = -62135596800000;  // 0001-01-01 from 1970
  std::chrono::local_time<std::chrono::milliseconds> Local() const;
  int64_t milliseconds_ = kFirst;  // of the server's own clock, from 1970
};

// The one clock: frames, routines, real time and the game service all follow it. The game's loop or a test drives it.
class Clock {
 public:
  Clock() = default;                          // has the machine's date
  explicit Clock(Utc date) : start_(date) {}  // one of its own
  // Real seconds since the start, those that the app slept included.
  double Seconds() const { return seconds_; }
  std::chrono::milliseconds Passed() const { return std::chrono::milliseconds(std::llround(seconds_ * 1000)); }
  void Advance(double seconds) { seconds_ += seconds; }

  // The date may be set, also to a wrong one, of which `Seconds` knows nothing.
  Utc Now() const;
  void SetDate(Utc date) { start_ = date - Passed(); }
  bool HasOwnDate() const { return start_.load() != Utc(); }
  const int64_t id = std::chrono::steady_clock::now().time_since_epoch().count();  // tells it from others

 private:
  std::atomic<Utc> start_ = Utc();
  std::atomic<double> seconds_ = 0;
};

}  // namespace engine
