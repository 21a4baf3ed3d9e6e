// The last date that held, by which a wrong one is known.
#include "backend/subjects/clock.h"

namespace backend {
namespace {

constexpr auto kProves = std::chrono::days(1);

const SubjectEntry kClock({
    .name = "clock",
    // `since` is empty while the clock holds, else when it began to tell another date.
    .schema = {"CREATE TABLE clock (one BIGINT PRIMARY KEY, proved TEXT NOT NULL, since TEXT NOT NULL)"},
});

}  // namespace

Date DateBy(Context& context, Utc clock, std::chrono::days usual, bool has_leapt) {
  const Query row = context.Run("SELECT proved, since FROM clock");
  const Utc before = row ? FromText(row.Text(0)) : clock;
  const bool is_doubted = row && !row.Text(1).empty();
  const Utc since = is_doubted && !has_leapt ? std::min(FromText(row.Text(1)), clock) : clock;
  // Else a restart, or the operator's next command, would take a leap of some days for time that was slept through.
  if (is_doubted && context.options.shared) usual = kServerStep;
  const bool holds = std::chrono::abs(clock - before) <= usual || clock - since >= kProves;
  context.Run(
      "INSERT INTO clock VALUES (1, $1, $2) ON CONFLICT (one) DO UPDATE "
      "SET proved = excluded.proved, since = excluded.since",
      ToText(holds ? clock : before), holds ? "" : ToText(since));
  if (holds) return {.now = clock, .proved = clock, .before = before};
  const Utc meanwhile = before + (clock - since);
  return {.now = std::max(clock, meanwhile), .proved = meanwhile, .before = before};
}

}  // namespace backend
