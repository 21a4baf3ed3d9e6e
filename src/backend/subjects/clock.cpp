#include "backend/subjects/clock.h"

namespace backend {
namespace {

using namespace std::chrono;

// Who takes one time zone for another is wrong by less, and nobody has to be asked about that.
constexpr auto kOtherZone = 18h;
// After which a machine that was started anew meanwhile is believed. One that wasn't has counted the time.
constexpr auto kLongestAbsence = days(10);

std::string Day(Utc time) { return ToText(time).substr(0, std::string_view("2026-12-28").size()); }

std::string RightDate(Context& context, Words& words) {
  Calendar calendar(context.options);
  calendar.Open(context);
  const std::string today = Day(context.options.now());
  const std::string says = "this machine says " + today + " (UTC), ";
  if (words.Empty()) return says + "and the game goes by " + Day(calendar.Now()) + "\n";
  if (words.Next() != today) throw std::invalid_argument(says + "so set its clock if that is wrong");
  calendar.Trust(context);
  return "the game goes by " + today + " from its next start on\n";
}

const SubjectEntry kClock({
    .name = "clock",
    .schema = {"CREATE TABLE clock (one BIGINT PRIMARY KEY, proved TEXT NOT NULL, since TEXT NOT NULL)", R"(
CREATE TABLE calendar (one BIGINT PRIMARY KEY, newest TEXT NOT NULL, boot TEXT NOT NULL, booted_at TEXT NOT NULL,
                       days_back BIGINT NOT NULL);
INSERT INTO calendar SELECT 1, proved, '', '', 0 FROM clock;
DROP TABLE clock;
)"},
    .commands = {{"date", {"", "YYYY-MM-DD"}, RightDate}},
});

}  // namespace

std::string DoubtedDate::InWords() const {
  return "this machine says " + Day(says) + " (UTC), but " +
         (is_new ? "this version was made on " : "the game was last served on ") + Day(last) +
         ". If the machine is right, confirm it by the command: date " + Day(says);
}

Calendar::Calendar(const Options& options)
    : date_(options.now), uptime_(options.uptime), boot_(options.boot), built_(options.built) {
  state_.booted_at = date_() - uptime_();
}

void Calendar::Open(Context& context) {
  const Query row = context.Run("SELECT newest, boot, booted_at, days_back FROM calendar");
  const bool is_same_boot = row && !boot_.empty() && row.Text(1) == boot_;
  const Utc newest = row ? FromText(row.Text(0)) : built_;
  State state{.booted_at = is_same_boot ? FromText(row.Text(2)) : newest - uptime_(),
              .back = days(row ? row.Number(3) : 0),
              .most_ahead = is_same_boot ? kOtherZone : kLongestAbsence};
  // Nothing of a new player's can have ended.
  const bool is_later = !row && date_() > Counted(state);
  if (!is_later && !Holds(state)) {
    state.doubt = {.says = date_(), .last = newest - state.back, .is_new = !row};
  }
  Set(state);
  if (!state.doubt && !is_same_boot) Follow(state.back);
  // A server with a date in doubt doesn't run, so its next start knows no more.
  if (context.options.may_begin && !(state.doubt && context.options.shared)) Keep(context);
}

void Calendar::Trust(Context& context) {
  // A clock is mostly wrong by whole days. Where nobody has counted since the last date, some hours have passed
  // besides. A calendar that has gone back comes forward again in the same way before any time is taken to have passed:
  // else who calls a wrong date right, and then the right one, would lose years.
  constexpr auto kPassed = 6h;
  const State state = Get();
  const auto behind = Counted(state) - (date_() + state.back);
  Follow(std::max(state.back + ceil<days>(behind - kPassed), days(0)));
  Keep(context);
}

void Calendar::Note(Context& context) {
  const State state = Get();
  if (state.most_ahead == kLongestAbsence && Holds(state)) {  // the date was put right after the start
    Follow(state.back);
    return Keep(context);
  }
  context.Run("UPDATE calendar SET newest = $1", ToText(Now()));
}

void Calendar::Keep(Context& context) const {
  const State state = Get();
  // What the second clock has counted from a date that was in doubt says nothing at the next start.
  const bool is_counted = state.most_ahead == kOtherZone;
  context.Run(
      "INSERT INTO calendar VALUES (1, $1, $2, $3, $4) ON CONFLICT (one) DO UPDATE SET newest = excluded.newest, "
      "boot = excluded.boot, booted_at = excluded.booted_at, days_back = excluded.days_back",
      ToText(Now()), is_counted ? boot_ : "", ToText(state.booted_at), int64_t{state.back.count()});
}

Calendar::State Calendar::Get() const {
  const std::lock_guard lock(mutex_);
  return state_;
}

void Calendar::Follow(days back) {
  Set({.booted_at = date_() + back - uptime_(), .back = back, .most_ahead = kOtherZone});
}

void Calendar::Set(State state) {
  const std::lock_guard lock(mutex_);
  state_ = std::move(state);
}

bool Calendar::Holds(const State& state) const {
  const auto ahead = date_() + state.back - Counted(state);
  return ahead >= -kOtherZone && ahead <= state.most_ahead;
}

Utc Calendar::Now() const {
  const State state = Get();
  return Holds(state) ? date_() + state.back : Counted(state);
}

bool Calendar::HasLeapt() const { return !Holds(Get()); }

}  // namespace backend
