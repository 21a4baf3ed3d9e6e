#include "backend/session.h"
#include "server/like_a_load.h"
#include "server/loading_text.h"
#include "server/tables/table.h"

using backend::Answer;

namespace {

// A transaction whose answer didn't come may have been carried out all the same; the rows tell. Nothing where they
// can't be read either.
std::optional<bool> HasArrived(backend::Session& session, const std::map<TableName, Json>& before,
                               const std::map<TableName, std::string>& sent) {
  bool changed = false;
  for (const TableName id : sent | std::views::keys) {
    const Json row = Table::Of(id).Write();
    if (row == before.at(id)) continue;
    changed = true;
    const Answer stored = session.Call(backend::ReadOwnRows(Table::Of(id).Name(), 1));
    if (stored.Rows().empty()) return std::nullopt;
    for (const auto& [column, value] : row.items()) {
      if (value != before.at(id).at(column) && value != stored.Rows().front().value(column, Json())) return false;
    }
  }
  return changed;
}

}  // namespace

Answer DataManager::SaveWith(std::vector<backend::Request> requests, const std::function<void()>& change) {
  if (!Is_Complete || !session_) return {503, "NotLoaded", "the player's tables aren't loaded"};
  // It would wait behind the saves that the server hasn't taken, and nobody could tell what became of it.
  if (has_unsaved_) return {503, "Silent", "the service doesn't answer"};
  // All tables, since a change reaches further than its caller knows: a level gained, a mission counted.
  std::map<TableName, Json> before;
  for (const auto& [id, in_date] : in_dates_) before[id] = Table::Of(id).Write();
  try {
    change();
  } catch (...) {
    TakeBack(before);
    throw;
  }

  Rows sent = Changed();
  std::ranges::move(UpdatesOf(sent), std::back_inserter(requests));
  Answer answer = session_->Call(backend::Transaction(requests));
  const std::optional<bool> done = answer.status == 408 ? HasArrived(*session_, before, sent) : answer.Success();
  if (done == true) {
    for (const TableName table : sent | std::views::keys) copy_.Taken(table, Now());
    Stored(++saves_, std::move(sent));
    return answer.Success() ? answer : Answer();
  }
  TakeBack(before);
  if (!done.has_value()) {
    // Any further save might undo half of it, so the game ends, and its next start reads what is true.
    Is_Complete = false;
    Error(LoadingText("에러_네트워크오류_0"), LoadingText("에러_네트워크오류_1"));
  }
  return answer;
}
