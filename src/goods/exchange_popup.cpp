#include "goods/exchange_popup.h"

#include "goods/can_pay.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
#include "shell/parts/lines.h"
#include "shell/public_library.h"

using namespace engine;

// What is paid, or what is received.
struct ExchangePopup::Side : Component {
  Part<Image> 재화_Img;
  Part<Text> 재화이름, 재화_Text, 보유재화_Text;

  void Set(const _Reword_Item& item) {
    재화_Img->Set(GameManager::Reword_EnumToImg(item.reword));
    재화이름->Set(GameManager::EnumToString(item.reword));
    재화_Text->Set(Publiclibrary::Times(item.Count));
    보유재화_Text->Fill(Publiclibrary::Change_Unit(Publiclibrary::재화_현재보유개수(item.reword)));
  }
};

void ExchangePopup::Created() {
  CountingPurchase_Info::Created();
  // The fight goes on beneath it, and brings goods.
  WhileShown(Game().Info_Material_재화획득이벤트, [this](const BigInteger&, Reword) { GetInfo(Select_Count()); });
}

void ExchangePopup::Started() {
  PopUp_abstract::Started();
  최대교환횟수();
}

void ExchangePopup::GetInfo(int count) {
  const PaidAction offer = Offer(count);
  교환비용->Set(offer.Price().front());
  획득재화->Set(offer.gain.front());
  교환비용->재화_Text->SetColor(CanPay(offer.Price().front()) ? theme::kWhite : theme::kRed);
  교환하기->SetLook(offer.WouldRun() ? theme::kGold : theme::kGrey);
}

void ExchangePopup::ChangeBtn() {
  const PaidAction offer = Offer(Select_Count());
  if (!offer.Run()) return;
  FlyGoods(획득재화->object(), offer.gain.front().reword);
  Close();
}

static ExchangePopup::Side* SideOfDeal(Ui& ui, std::string_view heading) {
  const Box card{.grow = 1, .flow = Flow::Column, .gap = 8, .padding = {10, 14}, .across = Across::Center};
  return ui.Part<ExchangePopup::Side>(card, [&](ExchangePopup::Side& side) {
    side.object().Add<Panel>(theme::kCard);
    ui.Text(heading, theme::kNote);
    side.재화_Img = ui.Image({}, {.width = 84, .height = 84});
    side.재화이름 = ui.Text({}, theme::kSmall);
    side.재화_Text = OneLine(ui, theme::kHeading);
    side.보유재화_Text = ui.Text("보유", theme::kNote);
  });
}

void Deal(Ui& outer, ExchangePopup& popup) {
  Ui ui(outer.Here(), "교환소");
  ui.Row({.gap = 12}, [&] {
    popup.교환비용 = SideOfDeal(ui, "비용");
    ui.Text("▶", theme::kLevel);
    popup.획득재화 = SideOfDeal(ui, "획득");
  });
  PickAndConfirm(ui, popup, "교환하기");
}
