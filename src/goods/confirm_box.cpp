#include "goods/confirm_box.h"

#include "goods/can_pay.h"
#include "goods/goods_widgets.h"
#include "goods/held_back.h"
#include "server/game_clock.h"
#include "shell/on_top.h"
#include "shell/parts/part_texts.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

struct ConfirmPopup : PopUp_abstract {
  Part<Text> title, text;
  Part<Image> picture;
  Part<Object> prices;
  Part<Button> yes, no;
  ConfirmBox asked;
  ServerTime day = Today();

  static ServerTime Today() { return Now().Date(); }

  void Ask(const ConfirmBox& box) {
    asked = box;
    if (box.action) asked.price = box.action().Price();
    title->Set(box.title.empty() ? PartText("확인") : box.title);
    text->Set(box.text);
    picture->Set(box.picture);
    Ui spot(*picture->object().Parent(), {});
    spot.Here().Show(box.picture || box.figure);
    if (box.figure) box.figure(spot);
    prices->Show(!asked.price.empty());
    Ui ui(*prices, kPartTexts);
    PriceBox(ui)->Setting(asked.price);
    if (!box.yes_label.empty()) yes->SetText(box.yes_label);
    ShowYes();
    yes->OnClick([this] { SayYes(); });
    no->OnClick([this] { Answer(asked.no); });
  }
  void Created() override {
    WhileShown(Game().Info_Material_재화획득이벤트, [this](const BigInteger&, Reword) { ShowYes(); });
  }
  void ShowYes() const { yes->SetLook(!Payable() ? theme::kGrey : asked.danger ? theme::kDanger : theme::kGold); }
  void Frame() override {
    if (!asked.price.empty() && Today() != day) CloseAsOutdated();
  }
  bool Payable() const { return asked.action ? asked.action().WouldRun() : CanPayAll(asked.price); }
  void SayYes() {
    if (!asked.action) {
      if (!Payable()) return Publiclibrary::NoticePoPUP_Global(InfoType::재화부족);
      return Answer(asked.yes);
    }
    const PaidAction action = asked.action();
    if (!std::ranges::equal(action.Price(), asked.price, IsSame)) return CloseAsOutdated();
    if (!action.WouldRunOrTell()) return;
    Answer([action, then = asked.yes] {
      if (action.Run() && then) then();
    });
  }
  static bool IsSame(const _Reword_Item& one, const _Reword_Item& other) {
    return one.reword == other.reword && one.Count == other.Count;
  }
  void CloseAsOutdated() {
    Publiclibrary::NoticePoPUP(PartText("질문지남"));
    Answer(asked.no);
  }
  void Answer(const std::function<void()>& answer) {
    const std::function<void()> then = answer;  // which may be part of this
    Close();
    if (then) then();
  }
};

const Template kConfirm = Popup<ConfirmPopup>(
    ConfirmBox::kPopup,
    [](Ui& own, ConfirmPopup& popup) {
      Ui ui(own.Here(), kPartTexts);
      popup.title = ui.Text({}, theme::kTitle);
      ui.Free({.height = 120}, [&] {
        ui.Image("effects/glow", {.width = 220, .height = 220})->look.tint = theme::kYellow.WithAlpha(0.45f);
        popup.picture = ui.Image({}, {.width = 104, .height = 104});
      });
      popup.text = ui.Text({}, theme::kCentered);
      popup.prices =
          &ui.Panel(theme::kWell, {.flow = Flow::Row, .gap = 24, .padding = {16, 10}, .along = Align::Center}, [&] {
               ui.Text("비용", theme::kNote);
             })->object();
      ui.Row({.gap = 14}, [&] {
        popup.no = ui.Button("취소", theme::kBlue, {.height = 70, .grow = 1});
        popup.no->object().Add<WayOut>();
        popup.yes = ui.Button("확인", theme::kGold, {.height = 70, .grow = 1});
      });
    },
    [](ConfirmPopup& popup) {
      popup.Ask({.text = PartText("예시질문"), .picture = "🔄", .price = {{Reword::스피넬, 500}}});
    },
    {.width = 580, .flow = Flow::Column, .gap = 20, .padding = 28});

}  // namespace

void ConfirmBox::Open() const {
  PaidAction offer = action ? action() : PaidAction{.price = price};
  if (!PurchaseHeldBack) offer.price.clear();  // the button didn't say what it costs, so this does
  if (!offer.WouldRunOrTell()) return;
  PopupManager::Open<ConfirmPopup>(kPopup).Ask(*this);
}
