#include "goods/confirm_box.h"

#include "engine/widgets/second_tap.h"
#include "goods/goods_widgets.h"
#include "server/data_manager.h"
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
  std::function<void()> refusal;
  ServerTime day = Today();

  static ServerTime Today() { return DataManager::Now().Date(); }

  void Ask(const ConfirmBox& box) {
    title->Set(box.title.empty() ? PartText("확인") : box.title);
    text->Set(box.text);
    picture->Set(box.picture);
    Ui spot(*picture->object().Parent(), {});
    spot.Here().Show(box.picture || box.figure);
    if (box.figure) box.figure(spot);
    prices->Show(!box.price.empty());
    Ui ui(*prices, kPartTexts);
    for (const _Reword_Item& item : box.price) PriceBox(ui)->ShowNow(item);
    if (!box.yes_label.empty()) yes->SetText(box.yes_label);
    yes->SetLook(!Payable() ? theme::kGrey : box.danger ? theme::kDanger : theme::kGold);
    yes->OnClick([this, then = box.yes] {
      if (!Payable()) return Publiclibrary::NoticePoPUP_Global(InfoType::재화부족);
      Answer(then);
    });
    refusal = box.no;
    no->OnClick([this] { Answer(refusal); });
  }
  // A new day may have changed what was asked about.
  void Frame() override {
    if (!prices->IsOn() || Today() == day) return;
    Publiclibrary::NoticePoPUP(PartText("질문지남"));
    Answer(refusal);
  }
  bool Payable() const {
    return std::ranges::all_of(prices->GetAllBelow<Material_Box>(), &Material_Box::재화구매가능여부확인);
  }
  void Answer(std::function<void()> then) {
    Close();
    if (then) then();
  }
};

const Template kConfirm = Popup<ConfirmPopup>(
    "확인상자",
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
        popup.yes->object().Add<SecondTap>();
      });
    },
    [](ConfirmPopup& popup) {
      popup.Ask({.text = PartText("예시질문"), .picture = "🔄", .price = {{Reword::스피넬, 500}}});
    },
    {.width = 580, .flow = Flow::Column, .gap = 20, .padding = 28});

}  // namespace

void ConfirmBox::Open() const { PopupManager::Open<ConfirmPopup>("확인상자").Ask(*this); }
