#include "modes/hub/allowance.h"

#include "backend/session.h"
#include "server/data_manager.h"
#include "shell/public_library.h"

static std::vector<const Allowance*>& Registry() {
  static std::vector<const Allowance*> allowances;
  return allowances;
}

Allowance::Allowance(const Row& row) : row_(row) { Registry().push_back(this); }

bool Allowance::IsDue() const {
  // Not "at or before": a renewal in the very first instant of a day would be due again and again.
  return row_.next ? *row_.instant() <= DataManager::Now() : *row_.instant() < DataManager::Get_Init_12AM_ServerTime();
}

Allowance::List Allowance::Due(List allowances) {
  std::erase_if(allowances, [](const Allowance* allowance) { return !allowance->IsDue(); });
  return allowances;
}

bool Allowance::WriteLogs(const List& due) {
  std::map<std::string, Json> logs;
  for (const Allowance* allowance : due) {
    if (allowance->row_.log) logs[allowance->row_.log][allowance->row_.log_key] = "O";
  }
  return std::ranges::all_of(
      logs, [](const auto& log) { return Publiclibrary::Insert_Log(log.first, log.second).Success(); });
}

void Allowance::Refill(const List& due) {
  for (const Allowance* allowance : due) {
    const Row& row = allowance->row_;
    *row.instant() = row.next ? row.next() : DataManager::Get_Init_12AM_ServerTime();
    row.refill();
  }
}

void Allowance::RenewTogether(List allowances) {
  const List due = Due(std::move(allowances));
  if (due.empty()) return;
  if (!WriteLogs(due)) return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  Refill(due);
  DataManager::instance->Server_Save();
}

void Allowance::EntryInit() {
  const List due = Due(Registry());
  if (due.empty()) return;
  WriteLogs(due);
  Refill(due);
  DataManager& data = *DataManager::instance;
  if (!data.IsConnected() || data.session().Call(backend::ServerStatus()).Success()) return data.Server_Save();
  Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
}
