#include "social/mail/mail.h"

#include "backend/requests/coupons.h"
#include "goods/goods_kinds.h"
#include "goods/paid_action.h"
#include "server/game_clock.h"
#include "server/mailbox.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"
#include "store/purchases/products.h"

using namespace engine;
using backend::MailKind;

namespace {

constexpr int kNotFound = 404;
constexpr std::array kKindNames{"Admin", "User", "Rank"};  // in the log, by MailKind

// The keys of the table are the titles that the rankings and the coupons send.
std::string 우편명바꾸기(std::string 기존이름) {
  for (const std::string& name : Texts::Get().Keys("우편")) {
    if (const size_t place = 기존이름.find(name); place != std::string::npos) {
      return 기존이름.replace(place, name.size(), TextsOf{"우편"}(name));
    }
  }
  return 기존이름;
}

// A purchase's mail keeps the title that he read then, perhaps in the other language.
std::string TitleOfPurchase(const std::string& title) {
  const Product* bought = nullptr;
  Texts::Get().InBoth([&] {
    for (const Product& product : Product::All()) {
      if (product.Title() == title) bought = &product;
    }
  });
  return bought ? bought->Title() : title;
}

void Forget(MailKind kind, const std::string& id) {
  Mailbox& box = Game().Of<Mailbox>();
  kind == MailKind::Player ? box.Remove_Post_User(id) : box.Remove_Post_Admin(id);
}

constexpr int kCouponUsed = 409;

// What the service has against a code.
std::string RefusalOfCode(const backend::Answer& answer) {
  constexpr std::array kRefusals{400, kNotFound, 412};
  const char* key = answer.status == kCouponUsed                       ? "알림_쿠폰이미사용"
                    : std::ranges::count(kRefusals, answer.status) > 0 ? "알림_쿠폰사용불가"
                                                                       : nullptr;
  return key ? TextsOf{LocalTableType::쿠폰}(key) : GameManager::Get_InfoPopUp(InfoType::네트워크오류);
}

}  // namespace

std::vector<PostItemClass> WaitingMail() {
  const Mailbox& box = Game().Of<Mailbox>();
  std::vector<PostItemClass> all;
  for (const Mailbox::Mails* mails : {&box.postItems_Admin, &box.postItems_User}) {
    for (const auto& [id, mail] : *mails) all.push_back(mail);
  }
  return all;
}

std::string TitleOf(const PostItemClass& mail) {
  return mail.Type == MailKind::Operator ? mail.Context : 우편명바꾸기(TitleOfPurchase(mail.Context));
}

bool CanReceive(const PostItemClass& mail) {
  const GoodsKind& kind = *GoodsKind::Find(Publiclibrary::PostNameToReword(mail.reword));
  return mail.Price > 0 && (kind.credit || !std::holds_alternative<std::monostate>(kind.amount()));
}

bool ReceiveEvent(const PostItemClass& mail) {
  const Reword goods = Publiclibrary::PostNameToReword(mail.reword);
  const MailKind kind = mail.Type;
  const std::string id = mail.Indate;  // `mail` may be the box's own, which goes
  return PaidAction{
      .conditions = {{CanReceive(mail), InfoType::보상획득불가능}},
      .log = {"우편수령",
              {{"타입", kKindNames.at(static_cast<size_t>(kind))},
               {"종류", EnumName(goods)},
               {"개수", std::to_string(mail.Price)},
               {"보유량", Publiclibrary::재화_현재보유개수(goods).str()}}},
      .gain = {{goods, mail.Price}},
      .requests = {kind == MailKind::Player ? backend::Delete("Post", id) : backend::ReceiveMail(kind, id)},
      .refused =
          [&](const backend::Answer& answer) {
            const bool gone = answer.status == kNotFound;  // it has expired, or another device took it
            Publiclibrary::NoticePoPUP_Global(gone ? InfoType::보상획득불가능 : InfoType::네트워크오류);
            if (gone) Forget(kind, id);
          },
      .tell = [&] { Forget(kind, id); },
  }
      .Run();
}

void UseCoupon(const std::string& code, std::function<void(bool)> then) {
  const backend::Request mail = InsertMail({.Context = "Coupon", .EndDate = Now().AddDays(kPlayerMailDays)});
  Service().Send(backend::UseCoupon(code, mail), [then](const backend::Answer& answer) {
    // One that is used may have been so by a request whose answer was lost.
    if (answer.Success() || answer.status == kCouponUsed) FetchPlayerMail();
    if (!answer.Success()) {
      SoundManager::Effect_Play(System_Type::거절);
      Publiclibrary::NoticePoPUP(RefusalOfCode(answer));
    }
    then(answer.Success());
  });
}
