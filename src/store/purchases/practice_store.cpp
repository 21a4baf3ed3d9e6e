#include "store/purchases/practice_store.h"

#include "backend/requests/receipts.h"
#include "backend/secrets.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/purchases/product_widgets.h"
#include "store/purchases/purchase.h"

using namespace engine;

namespace {

constexpr TextsOf Say{"PracticeStore"};

struct PracticeStore : PopUp_abstract {
  Part<Object> picture;
  Part<Text> name, about, price;
  Part<PracticePurseCard> purse;
  Part<Button> buy;

  void Offer(const Product& product) {
    Ui ui(*picture, {});
    PictureOf(ui, product, 150);
    name->Set(product.Title());
    about->object().Show(product.rules.about);
    if (product.rules.about) about->Set(ProductText(product.rules.about));
    price->Set(IAPManager::GetProduct(product));
    const bool enough = IAPManager::CanPay(product);
    if (!enough) purse->money->SetColor(theme::kRed);
    buy->SetLook(enough ? theme::kGold : theme::kGrey);
    buy->OnClick([this, enough, &product] {
      if (!enough) return Publiclibrary::NoticePoPUP(Say("부족"));
      Close();
      IAPManager::ProcessPurchase(product,
                                  backend::Receipt(backend::kPracticeStore, product.id, backend::RandomText()));
    });
  }
};

const Template kPracticeStore = Popup<PracticeStore>(
    "PracticeStore",
    [](Ui& ui, PracticeStore& popup) {
      Title(ui, "제목", false);
      ui.Column({.gap = 10, .across = Across::Center}, [&] {
        popup.picture = ui.Free({}, nullptr);
        popup.name = ui.Text({}, theme::Aligned(theme::kHeading, Align::Center));
        popup.price = ui.Text({}, theme::Colored(theme::kTitle, theme::kYellow));
      });
      popup.about = ui.Text({}, theme::kCentered);
      popup.purse = PracticePurseCard::Make(ui);
      ui.Row({.gap = 16}, [&] {
        BackButton(*ui.Button("취소", theme::kBlue, {.height = 72, .grow = 1}));
        popup.buy = ui.Button("구매", theme::kGold, {.height = 72, .grow = 1});
      });
    },
    [](PracticeStore& popup) { popup.Offer(Product::Of("spinel_4")); });

}  // namespace

std::string PracticeMoney(int64_t amount) { return engine::Format("👛 {0:N0}", amount); }

void PracticePurseCard::Created() {
  const auto update = [this](const auto&) {
    const PracticePurse& own = IAPManager::OwnPurse;
    money->Set(Say("지갑", PracticeMoney(own.money)));
    filling->Set(IAPManager::StoreIsOpen ? Say("채움", own.a_day, own.most) : ProductText("알림_상점없음"));
  };
  WhileShown(IAPManager::OwnPurse, update);
  WhileShown(IAPManager::StoreIsOpen, update);
}

PracticePurseCard* PracticePurseCard::Make(Ui& ui) {
  return ui.Part<PracticePurseCard>({.flow = Flow::Column, .padding = {16, 12}}, [&](PracticePurseCard& card) {
    card.object().Add<Panel>(TintedCard(theme::kGreen));
    card.money = ui.Text({}, theme::Aligned(theme::kHeading, Align::Center));
    card.filling = ui.Text({}, theme::Aligned(theme::kNote, Align::Center));
  });
}

void OpenPracticeStore(const Product& product) { PopupManager::Open<PracticeStore>("PracticeStore").Offer(product); }
