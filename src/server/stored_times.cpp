#include "server/stored_times.h"

#include "engine/base/device.h"
#include "engine/objects/server_clock.h"
#include "server/like_a_load.h"
#include "server/tables/table.h"

using engine::ServerTime;

namespace {

// Nothing in the game waits longer than a month, so a time without a rule is safe, only later mended.
constexpr Table::Reach kAnyOther{32, 1};

// `before` is the column's text up to the time, which ends with a member's name where the time is one.
Table::Reach ReachOf(const Table& table, std::string_view column, std::string_view before) {
  before = before.substr(0, before.find_last_not_of("\\\":") + 1);
  const std::string_view member = before.substr(before.rfind('"') + 1);
  for (const Table::Times& times : table.StoredTimes()) {
    if (times.name.empty() || times.name == column || times.name == member) return times.reach;
  }
  return kAnyOther;
}

// A midnight that was set before summer time began or ended reads an hour away from it. Left there, what begins anew
// with it would do so twice.
ServerTime AtMidnightAgain(ServerTime time) {
  const ServerTime midnight = time.AddHours(12).Date();
  return std::abs(time - midnight) == 3600 ? midnight : time;
}

// Times stand at any depth, also within JSON that is stored as a text, so they are found by their form.
Json WithTimesPulledBack(const Json& value, const Table& table, std::string_view column, ServerTime last_here) {
  constexpr size_t kLength = std::string_view("2026-12-26T05:03:26.120Z").size();
  constexpr double kSlack = 1.0 / 24;  // servers' clocks differ a little
  std::string text = value.dump();
  bool changed = false;
  for (size_t end = text.find('Z', kLength - 1); end != std::string::npos; end = text.find('Z', end + 1)) {
    const size_t begin = end + 1 - kLength;
    const auto time = ServerTime::Parse(std::string_view(text).substr(begin, kLength));
    const Table::Reach reach = ReachOf(table, column, std::string_view(text).substr(0, begin));
    if (!time) continue;
    const bool is_ahead = *time > last_here.AddDays(reach.most + kSlack);
    const ServerTime sound = is_ahead ? PulledBack(*time, last_here.AddDays(reach.back_to)) : AtMidnightAgain(*time);
    if (sound == *time) continue;
    text.replace(begin, kLength, sound.ToText());
    changed = true;
  }
  return changed ? ParseText(text) : value;
}

// A month is stored like 202603.
Json WithMonthPulledBack(const Json& value) {
  const auto month = [](ServerTime time) { return time.Year() * 100 + time.Month(); };
  return value > month(DataManager::Now().AddMonths(1)) ? Json(month(DataManager::Now())) : value;
}

}  // namespace

ServerTime PulledBack(ServerTime time, ServerTime latest) {
  constexpr double kDay = 86400;  // seconds
  return time.AddDays(-std::max(0., std::ceil((time - latest) / kDay)));
}

void PullBackTimes(const Table& table, ServerTime last_here) {
  for (const Table::Column& column : table.Columns()) {
    const Json value = column.write();
    const Json sound = column.name.ends_with("Month") && value.is_number()
                           ? WithMonthPulledBack(value)
                           : WithTimesPulledBack(value, table, column.name, last_here);
    if (sound == value) continue;
    column.absent();
    column.read(sound);
  }
}

void FollowOwnClock() {
  const std::chrono::minutes ahead = engine::device::ClockAhead();
  if (ahead == engine::ServerClock()) return;
  DataManager& data = *DataManager::instance;
  const engine::Utc now = data.local_Time->ToUtc();
  std::map<TableName, Json> rows;
  for (const auto& [id, table] : Table::All()) {
    if (!data.Indate(id).empty()) rows[id] = table->Write();
  }
  engine::SetServerClock(ahead);
  data.local_Time.Quiet(ServerTime::FromUtc(now));
  const LikeALoad quiet;
  TakeBack(rows);
  for (const TableName id : rows | std::views::keys) PullBackTimes(Table::Of(id), *data.local_Time);
}
