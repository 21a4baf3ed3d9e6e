/*
 * Turns server times into UTC, text and calendar parts, and back. A time is a single count of
 * milliseconds since 1970 on the server's own clock; `server_ahead` is added on the way in from
 * UTC and taken off on the way out. Changing the clock therefore changes which UTC moment an
 * existing time stands for, so `SetServerClock` has to come before times are read.
 */
#include "engine/objects/time.h"

#include "engine/objects/server_clock.h"

namespace engine {
namespace {

using namespace std::chrono;
int64_t server_ahead = 9 * 3600 * 1000;
constexpr int64_t kLast = 253402300799999;  // the last millisecond of 9999

// Reads exactly `digits` digits from the front.
std::optional<int> TakeNumber(std::string_view& text, size_t digits) {
  if (text.size() < digits) return std::nullopt;
  int value = 0;
  for (const char c : text.substr(0, digits)) {
    if (c < '0' || c > '9') return std::nullopt;
    value = value * 10 + (c - '0');
  }
  // Digits are taken off only after all were read, so a failure leaves the text as it was.
  text.remove_prefix(digits);
  return value;
}

bool Take(std::string_view& text, std::string_view any_of) {
  if (text.empty() || any_of.find(text.front()) == std::string_view::npos) return false;
  text.remove_prefix(1);
  return true;
}

}  // namespace

void SetServerClock(minutes ahead) { server_ahead = milliseconds(ahead).count(); }
minutes ServerClock() { return duration_cast<minutes>(milliseconds(server_ahead)); }

ServerTime::ServerTime(int year, int month, int day, int hour, int minute, int second) {
  const local_days days{std::chrono::year(year) / month / day};
  milliseconds_ =
      duration_cast<milliseconds>(days.time_since_epoch() + hours(hour) + minutes(minute) + seconds(second)).count();
}

ServerTime ServerTime::FromUtc(Utc utc) {
  ServerTime time;
  time.milliseconds_ = std::clamp<int64_t>(utc.time_since_epoch().count() + server_ahead, kFirst, kLast);
  return time;
}

std::optional<ServerTime> ServerTime::Parse(std::string_view text) {
  const auto year = TakeNumber(text, 4);
  if (!year || !Take(text, "-/")) return std::nullopt;
  const auto month = TakeNumber(text, 2);
  if (!month || !Take(text, "-/")) return std::nullopt;
  const auto day = TakeNumber(text, 2);
  // `ok` refuses a date such as 2025-02-29. Year 0 passes it, but lies before `kFirst`.
  if (!day || !std::chrono::year_month_day(std::chrono::year(*year) / *month / *day).ok() || *year < 1) {
    return std::nullopt;
  }
  ServerTime time(*year, *month, *day);
  if (text.empty()) return time;
  if (!Take(text, "T ")) return std::nullopt;
  const auto hour = TakeNumber(text, 2);
  if (!hour || *hour > 23 || !Take(text, ":")) return std::nullopt;
  const auto minute = TakeNumber(text, 2);
  if (!minute || *minute > 59) return std::nullopt;
  int second = 0;
  if (Take(text, ":")) {
    const auto read = TakeNumber(text, 2);
    if (!read || *read > 59) return std::nullopt;
    second = *read;
  }
  int64_t fraction = 0;
  if (Take(text, ".")) {
    // The digits weigh 100, 10 and 1, then 0: .12 gives 120, and .1239 gives 123, its last digit
    // read but dropped.
    for (int64_t unit = 100; !text.empty() && text.front() >= '0' && text.front() <= '9'; unit /= 10) {
      fraction += (text.front() - '0') * unit;
      text.remove_prefix(1);
    }
  }
  time.milliseconds_ += (*hour * 3600 + *minute * 60 + second) * int64_t{1000} + fraction;
  if (text.empty()) return time;
  int64_t offset = 0;
  if (!Take(text, "Z")) {
    const int sign = text.front() == '-' ? -1 : 1;
    if (!Take(text, "+-")) return std::nullopt;
    const auto hours_ahead = TakeNumber(text, 2);
    // The colon may be missing: +0900 reads like +09:00.
    Take(text, ":");
    const auto minutes_ahead = TakeNumber(text, 2);
    if (!hours_ahead || !minutes_ahead) return std::nullopt;
    offset = sign * (*hours_ahead * 3600 + *minutes_ahead * 60) * int64_t{1000};
  }
  if (!text.empty()) return std::nullopt;
  // 05:03 at +02:00 is 03:03 in UTC, and with a server nine hours ahead becomes 12:03.
  time.milliseconds_ = std::clamp<int64_t>(time.milliseconds_ - offset + server_ahead, kFirst, kLast);
  return time;
}

Utc ServerTime::ToUtc() const { return Utc(milliseconds(milliseconds_ - server_ahead)); }

// `start_` is the date at zero seconds, not at the moment it was set, so adding all that has
// passed gives the present.
Utc Clock::Now() const { return HasOwnDate() ? start_.load() + Passed() : floor<milliseconds>(system_clock::now()); }

std::string ServerTime::ToText() const {
  ServerTime utc;
  // Holds the UTC count, so that the parts below read as UTC. In the first hours of year 1 that
  // count would fall before `kFirst`, and stops there.
  utc.milliseconds_ = std::max(milliseconds_ - server_ahead, kFirst);
  char text[32];
  std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d.%03dZ", utc.Year(), utc.Month(), utc.Day(),
                utc.Hour(), utc.Minute(), utc.Second(), static_cast<int>((utc.milliseconds_ - kFirst) % 1000));
  return text;
}

local_time<milliseconds> ServerTime::Local() const { return local_time<milliseconds>(milliseconds(milliseconds_)); }

// Floor and not a cast, which would round times before 1970 up to the next day.
static year_month_day Ymd(local_time<milliseconds> time) { return year_month_day(floor<days>(time)); }

int ServerTime::Year() const { return static_cast<int>(Ymd(Local()).year()); }
int ServerTime::Month() const { return static_cast<int>(static_cast<unsigned>(Ymd(Local()).month())); }
int ServerTime::Day() const { return static_cast<int>(static_cast<unsigned>(Ymd(Local()).day())); }
// Counted from `kFirst`, itself a midnight, since the remainder of a negative count is negative:
// 23:00 on the last day of 1969 would otherwise give hour -1.
int ServerTime::Hour() const { return static_cast<int>((milliseconds_ - kFirst) / 3600000 % 24); }
int ServerTime::Minute() const { return static_cast<int>((milliseconds_ - kFirst) / 60000 % 60); }
int ServerTime::Second() const { return static_cast<int>((milliseconds_ - kFirst) / 1000 % 60); }
int ServerTime::DayOfWeek() const { return static_cast<int>(weekday(floor<days>(Local())).c_encoding()); }
int ServerTime::DayOfYear() const {
  return static_cast<int>((floor<days>(Local()) - local_days{Ymd(Local()).year() / 1 / 1}).count()) + 1;
}

ServerTime ServerTime::Date() const {
  ServerTime date;
  date.milliseconds_ = milliseconds_ - (milliseconds_ - kFirst) % 86400000;
  return date;
}

ServerTime ServerTime::AddSeconds(double seconds) const {
  ServerTime time;
  const double sum = std::round(static_cast<double>(milliseconds_) + seconds * 1000);
  // Clamped while still a double, since converting a sum beyond the range of int64_t is undefined.
  time.milliseconds_ = static_cast<int64_t>(std::clamp<double>(sum, kFirst, kLast));
  return time;
}

ServerTime ServerTime::AddMonths(int months) const {
  const auto date = Ymd(Local());
  // Months are numbered from 0 for January of year 1. 31 January 2026 plus one month gives 2025 *
  // 12 + 1 = 24301, which is year 2026 and month 2, and the day drops to 28.
  const int month = std::clamp((static_cast<int>(date.year()) - 1) * 12 + Month() - 1 + months, 0, 9999 * 12 - 1);
  const year_month target{year(month / 12 + 1), std::chrono::month(static_cast<unsigned>(month % 12 + 1))};
  const unsigned last = static_cast<unsigned>((target / std::chrono::last).day());
  ServerTime time(static_cast<int>(target.year()), month % 12 + 1,
                  static_cast<int>(std::min(static_cast<unsigned>(date.day()), last)));
  // The constructor gave midnight; the time of day is carried over.
  time.milliseconds_ += (milliseconds_ - kFirst) % 86400000;
  return time;
}

}  // namespace engine
