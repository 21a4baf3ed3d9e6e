#include "server/ended.h"

#include "backend/json_text.h"
#include "backend/request.h"
#include "server/like_a_load.h"
#include "server/stored_times.h"
#include "server/tables/table.h"
#include "shell/hooks.h"

namespace {

struct Ended {
  struct Rows {
    engine::ServerTime At;
    std::string Before, After;  // the columns that have changed, by table
    STORED_MEMBERS(Rows, At, Before, After)
  };
  std::vector<Rows> list;                    // the oldest first
  std::optional<engine::ServerTime> proved;  // the latest date that has, where that isn't now
};

const TableOf<Ended> kTable("Ended", [](auto& table) { table.Column("List", &Ended::list); });
constexpr Table::Reach kAsTheyAre{1e6, 1e6};
const TableRules kRules{"Ended", {.times = {{"", kAsTheyAre}}}};

Json AllRows() {
  Json rows = Json::object();
  for (const auto& [id, table] : Table::All()) {
    if (id != "Ended" && !DataManager::instance->Indate(id).empty()) rows[table->Name()] = table->Write();
  }
  return rows;
}

// `now`, but for what differs between the other two: that is as it was before. Columns may hold JSON as a text.
Json WithoutChange(const Json& before, const Json& after, const Json& now) {
  if (before == after) return now;
  if (before.is_string() && after.is_string() && now.is_string()) {
    const auto inner = [](const Json& text) { return backend::ReadJson(TextOf(text)).value_or(Json()); };
    const Json record = inner(before);
    return record.is_structured() ? Json(TextOf(WithoutChange(record, inner(after), inner(now)))) : before;
  }
  const bool same_form = before.type() == after.type() && before.type() == now.type() &&
                         before.size() == after.size() && before.size() == now.size();
  if (!before.is_structured() || !same_form) return before;
  Json result = before;
  for (auto [old, later, latest] = std::tuple(result.begin(), after.begin(), now.begin()); old != result.end();
       ++old, ++later, ++latest) {
    *old = WithoutChange(*old, *later, *latest);
  }
  return result;
}

void PutBack(const Ended::Rows& rows) {
  const Json before = ParseText(rows.Before), after = ParseText(rows.After);
  for (const auto& [name, columns] : before.items()) {
    for (const Table::Column& column : Table::Of(name).Columns()) {
      if (!columns.contains(column.name)) continue;
      engine::Guard([&] {
        const Json value = WithoutChange(columns[column.name], after.at(name).at(column.name), column.write());
        column.absent();
        column.read(value);
      });
    }
  }
}

}  // namespace

std::optional<engine::ServerTime> TimeOf(const backend::Answer& answer) {
  using engine::ServerTime;
  const bool is_own = DataManager::instance->OwnService();
  if (is_own) FollowOwnClock();
  const auto now = ServerTime::Parse(answer.body.value("utcTime", ""));
  if (!answer.Success() || !now) return std::nullopt;
  const auto proved = ServerTime::Parse(answer.body.value("provedTime", ""));
  const bool is_doubted = proved && *proved < *now;
  Game().Of<Ended>().proved = is_own && is_doubted ? proved : std::nullopt;
  // A server's date is right if this device's clock tells it too. Else the player's time goes on from the last one.
  const auto apart = std::chrono::abs(now->ToUtc() - backend::DeviceTime());
  return is_own || !is_doubted || apart < std::chrono::days(1) ? now : proved;
}

bool HasProved(engine::ServerTime date) { return date <= Game().Of<Ended>().proved.value_or(DataManager::Now()); }

void EndByDate(const std::function<void()>& end) {
  if (HasProved(DataManager::Now())) return end();
  const Json rows = AllRows();
  end();
  Json before = Json::object(), after = Json::object();
  for (const auto& [name, row] : AllRows().items()) {
    for (const auto& [column, value] : row.items()) {
      if (value == rows[name][column]) continue;
      before[name][column] = rows[name][column];
      after[name][column] = value;
    }
  }
  Game().Of<Ended>().list.push_back({DataManager::Now(), before.dump(), after.dump()});
}

void SettleEnded() {
  std::vector<Ended::Rows>& list = Game().Of<Ended>().list;
  if (list.empty()) return;
  {
    const LikeALoad quiet;
    for (; !list.empty() && list.back().At > DataManager::Now(); list.pop_back()) {
      engine::Guard([&list] { PutBack(list.back()); });
    }
  }
  if (HasProved(DataManager::Now())) list.clear();
  if (DataManager::IsComplete()) FillAllSlots();
}
