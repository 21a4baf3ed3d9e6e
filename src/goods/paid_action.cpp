#include "goods/paid_action.h"

#include "backend/request.h"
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

}  // namespace

bool PaidAction::Run() const {
  static bool running = false;
  if (running) return false;
  running = true;
  const std::unique_ptr<bool, void (*)(bool*)> end(&running, [](bool* flag) { *flag = false; });

  for (const Condition& condition : conditions) {
    if (!condition.holds) return Show(condition.notice), false;
  }
  const std::vector<_Reword_Item> spent = Spent(price);
  for (const _Reword_Item& item : spent) {
    if (!Publiclibrary::재화구매가능확인(item.reword, -item.Count)) return Show(too_dear), false;
  }
  if (!log.title.empty() && !Publiclibrary::Insert_Log(log.title, log.content).Success()) {
    return Show(InfoType::네트워크오류), false;
  }

  GameManager::Get_Reword(spent);
  if (change) change();
  GameManager::Get_Reword(gain);

  std::vector<TableList> touched = tables;
  for (const auto& items : {spent, gain}) std::ranges::copy(GoodsKind::TablesOf(items), std::back_inserter(touched));
  if (save_after == 0) {
    DataManager::instance->TransactionSave(touched);
  } else if (save_after == kWithNextSave) {
    DataManager::instance->SaveLater(touched);
  } else {
    GameManager::instance->ServerSave_Delay(touched, save_after);
  }
  if (tell) tell();
  return true;
}
