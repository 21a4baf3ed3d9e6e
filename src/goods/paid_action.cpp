#include "goods/paid_action.h"

#include "backend/session.h"
#include "engine/base/log.h"
#include "goods/goods_kinds.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

void Show(const PaidAction::Notice& notice) {
  if (const auto* kind = std::get_if<InfoType>(&notice)) {
    Publiclibrary::NoticePoPUP_Global(*kind);
  } else {
    Publiclibrary::NoticePoPUP(std::get<std::string>(notice));
  }
}

// The price as it is spent: each kind once, with a negative count.
std::vector<_Reword_Item> Spent(const std::vector<_Reword_Item>& price) {
  std::map<Reword, BigInteger> sums;
  for (const _Reword_Item& item : price) {
    if (item.Count < 0) throw std::logic_error("a price below 0");
    sums[item.reword] -= item.Count;
  }
  std::vector<_Reword_Item> spent;
  for (const auto& [kind, count] : sums) spent.push_back({kind, count});
  return spent;
}

bool IsStored(const _Reword_Item& item) {
  const GoodsKind* kind = GoodsKind::Find(item.reword);
  return kind && kind->table;
}

bool ServiceAnswers(const PaidAction& action) {
  if (!action.log.title.empty()) return Publiclibrary::Insert_Log(action.log.title, action.log.content).Success();
  const DataManager& data = *DataManager::instance;
  return !action.ask_status || !data.IsConnected() || data.session().Call(backend::ServerStatus()).Success();
}

void ChangeAndSave(const PaidAction& action, const std::vector<_Reword_Item>& spent,
                   const std::vector<TableList>& tables) {
  DataManager& data = *DataManager::instance;
  data.HoldSaves([&] {
    GameManager::Get_Reword(spent);
    if (action.change) action.change();
    GameManager::Get_Reword(action.gain);
  });
  if (action.save_after == 0) {
    data.TransactionSave(tables);
  } else if (action.save_after == PaidAction::kWithNextSave) {
    data.SaveLater(tables);
  } else {
    Game().ServerSave_Delay(tables, action.save_after);
  }
}

// Goods are announced only after the answer, and those that no table could take back are credited only then.
backend::Answer ChangeWithRequests(const PaidAction& action, const std::vector<_Reword_Item>& spent,
                                   const std::vector<TableList>& tables) {
  const auto credit_stored = [](const std::vector<_Reword_Item>& items) {
    for (const _Reword_Item& item : items) {
      if (IsStored(item)) GoodsKind::Find(item.reword)->Credit(item.Count);
    }
  };
  const backend::Answer answer = DataManager::instance->SaveWith(action.requests, tables, [&] {
    credit_stored(spent);
    if (action.change) action.change();
    credit_stored(action.gain);
  });
  if (!answer.Success()) return answer;
  for (const auto& items : {spent, action.gain}) {
    for (const _Reword_Item& item : items) IsStored(item) ? GoodsKind::Announce(item) : GameManager::Get_Reword({item});
  }
  return answer;
}

}  // namespace

bool PaidAction::Run() const {
  static bool running = false;
  if (running) return engine::LogError("a paid action within another: " + log.title), false;
  running = true;
  std::unique_ptr<bool, void (*)(bool*)> end(&running, [](bool* flag) { *flag = false; });

  for (const Condition& condition : conditions) {
    if (!condition.holds) return Show(condition.notice), false;
  }
  const std::vector<_Reword_Item> spent = Spent(price);
  for (const _Reword_Item& item : spent) {
    if (!Publiclibrary::재화구매가능확인(item.reword, -item.Count)) return Show(too_dear), false;
  }
  if (!ServiceAnswers(*this)) return Show(InfoType::네트워크오류), false;

  std::vector<TableList> touched = tables;
  for (const auto& items : {spent, gain}) std::ranges::copy(GoodsKind::TablesOf(items), std::back_inserter(touched));
  if (requests.empty()) {
    ChangeAndSave(*this, spent, touched);
  } else if (const backend::Answer answer = ChangeWithRequests(*this, spent, touched); !answer.Success()) {
    end.reset();
    refused ? refused(answer) : Show(InfoType::네트워크오류);
    return false;
  }
  end.reset();
  if (!log_after.title.empty()) Publiclibrary::Queue_Log(log_after.title, log_after.content);
  if (tell) tell();
  return true;
}
