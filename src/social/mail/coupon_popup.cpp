#include "engine/motion/flourish.h"
#include "goods/popup_head.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "social/mail/mail.h"

using namespace engine;

namespace {

constexpr int kLongestCode = 40;

// Where a coupon's code is typed.
struct Cupon_Info : PopUp_abstract {
  Part<Input> Cupon_Write;
  Part<Button> Check_Btn, Success_Btn;
  Part<Object> Success_Notice;

  void Created() override {
    Success_Notice->Hide();
    Check_Btn->OnClick([this] { Use(); });
    WhileShown(Cupon_Write->Confirmed, [this](const std::string&) { Check_Btn->Click(); });
    BackButton(*Success_Btn, *Success_Notice);
  }

  void Use() {
    if (Cupon_Write->Get().empty()) {  // the service would count it as a wrong code
      Publiclibrary::NoticePoPUP_Global(InfoType::내용입력);
      return Cupon_Write->Focus();
    }
    Check_Btn->SetInteractable(false);
    UseCoupon(Cupon_Write->Get(), [self = Ref(this)](bool success) {
      if (!self) return;
      self->Check_Btn->SetInteractable(true);
      if (!success) return self->Cupon_Write->Focus();
      self->Cupon_Write->Set("");
      Popup_On(*self->Success_Notice);
      Confetti(*self->Success_Notice);
    });
  }
};

const Template kCoupon = Popup<Cupon_Info>("쿠폰", [](Ui& ui, Cupon_Info& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "🎟️", .color = theme::kYellow});
  ui.Panel(TintedCard(theme::kYellow), {.flow = Flow::Row, .gap = 18, .padding = {22, 34}}, [&] {
    ui.Image("🎁", {.width = 84, .height = 84});
    popup.Cupon_Write = ui.Input("입력", kLongestCode, {.height = 72, .grow = 1});
  });
  popup.Check_Btn = ui.Button("사용");
  const Box box{.width = 520, .flow = Flow::Column, .gap = 16, .padding = 24, .across = Across::Center, .apart = true};
  popup.Success_Notice = &ui.Panel(theme::kSheet, box, [&] {
                              ui.Image("📬", {.width = 96, .height = 96});
                              ui.Text("성공", theme::kCentered);
                              popup.Success_Btn = ui.Button("확인", theme::kGold, {.width = 220, .height = 60});
                            })->object();
});

}  // namespace
