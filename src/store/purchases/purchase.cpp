#include "store/purchases/purchase.h"

#include "backend/line.h"
#include "backend/requests/receipts.h"
#include "engine/base/log.h"
#include "goods/paid_action.h"
#include "server/game_clock.h"
#include "server/mailbox.h"
#include "server/service.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/purchases/practice_store.h"
#include "store/purchases/purchased_popup.h"
#include "store/store.h"

using backend::Answer;

namespace {

void Tell(std::string_view key) { Publiclibrary::NoticePoPUP(ProductText(key)); }

// --- Deliveries ---

// All that a product brings, as one action. Its mail is part of the transaction.
PaidAction 상품지급함수(const Product& product) {
  PaidAction delivery;
  if (product.rules.also) product.rules.also(delivery);
  delivery.change = [&product, also = delivery.change] {
    if (product.rules.kept) {
      std::visit([](auto* kept) { *kept = engine::AddClamped(int{kept->Get()}, 1); }, product.rules.kept());
    }
    if (also) also();
  };
  delivery.tell = [also = delivery.tell] {
    FetchPlayerMail();
    IAPManager::Delivered();
    if (also) also();
  };
  for (const _Reword_Item& item : product.인앱상품아이템()) {
    if (item.reword == Reword::마일리지 && product.rules.mileage_at_once) {
      delivery.gain.push_back(item);
    } else {
      delivery.requests.push_back(InsertMail({.Context = product.Title(),
                                              .EndDate = Now().AddDays(kPlayerMailDays),
                                              .reword = Publiclibrary::PostRewordToName(item.reword),
                                              .Price = engine::ClampTo<int>(item.Count)}));
    }
  }
  return delivery;
}

// Tells the player why it can't be had.
bool MayHave(const Product& product) {
  if (!product.IsOffered()) return Publiclibrary::NoticePoPUP_Global(InfoType::구매불가능), false;
  if (product.IsSoldOut()) return Publiclibrary::NoticePoPUP_Global(InfoType::이미구입), false;
  if (const std::string lock = product.Lock(); !lock.empty()) return Publiclibrary::NoticePoPUP(lock), false;
  return !product.rules.check || product.rules.check();
}

// --- The store ---

bool asking_for_stores = false;
const AfterLoad kNewService([] {
  asking_for_stores = false;
  IAPManager::StoreIsOpen = true;
  IAPManager::AskService();
});

// The service charges what the game names.
const ServiceEntry kPrices([](backend::Options& options) {
  for (const Product& product : Product::All()) {
    if (!product.IsFree()) options.rules["practicePrices"][product.id] = product.PracticePrice();
  }
});

void TakeStores(const Answer& answer) {
  if (!answer.Success()) return;
  const Json stores = answer.body.value("stores", Json::array());
  IAPManager::StoreIsOpen = std::ranges::count(stores, Json(backend::kPracticeStore)) > 0;
  const Json purse = answer.body.value("purse", Json::object());
  IAPManager::OwnPurse = PracticePurse{.money = purse.value("money", int64_t{0}),
                                       .a_day = purse.value("aDay", int64_t{0}),
                                       .most = purse.value("most", int64_t{0})};
}

}  // namespace

std::string IAPManager::GetProduct(const Product& product) { return PracticeMoney(product.PracticePrice()); }

void IAPManager::AskService() {
  if (!IsConnected() || std::exchange(asking_for_stores, true)) return;
  Service().Send(backend::PurchaseStores(), [](const Answer& answer) {
    asking_for_stores = false;
    TakeStores(answer);
  });
}

void IAPManager::Purchase(const Product& product) {
  if (!MayHave(product)) return;
  const Answer stores = Service().Call(backend::PurchaseStores());
  if (!stores.Success()) return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  TakeStores(stores);
  if (!StoreIsOpen) return Tell("알림_상점없음");
  OpenPracticeStore(product);
}

bool IAPManager::ProcessPurchase(const Product& product, const Json& receipt) {
  PaidAction delivery = 상품지급함수(product);
  delivery.requests.insert(delivery.requests.begin(), backend::UseReceipt(receipt, product.id));
  delivery.refused = [](const Answer& answer) {
    engine::Log("the purchase: " + answer.message);
    const bool may_succeed = backend::Line::RefusedForNow(answer);
    Publiclibrary::NoticePoPUP_Global(may_succeed ? InfoType::네트워크오류 : InfoType::구매실패);
  };
  if (product.logs_purchase) {
    delivery.log_after = {"인앱결제목록", {{"구매날짜", Now().ToText()}, {"구매물품", product.id}}};
  }
  if (!delivery.Run()) return false;
  AskService();
  OpenPurchased(product);
  return true;
}

bool ClaimFreePackage(const Product& package) {
  if (!package.IsFree()) throw std::logic_error(package.id + " isn't free");
  if (!MayHave(package)) return false;
  PaidAction claim = 상품지급함수(package);
  claim.log = {Game().Of<Store>().EventLogName, {{"무료", "O"}, {"품목이름", package.rules.free_log}}};
  return claim.Run();
}
