#include "engine/motion/flourish.h"
#include "growth/mercenaries/screens/mercenary_screen.h"
#include "shell/parts/cards.h"
#include "shell/parts/lines.h"

using namespace engine;

namespace {

// The mercenary whose promotion comes next, with what it asks of him.
struct SoliderPromotion_Info : MercenaryScreen<> {
  using Marks = std::array<Image*, 3>;
  Part<Soldier_Profile> 용병이미지;
  Marks 이전승급도별_img{}, 승급도별_img{};
  Part<Text> 용병이름_Text, 승급효과_Text, 피해량, 승급특수효과_Text, 승급조건_Text, 승급조건_2_Text;
  std::array<Material_Box*, 4> 재화정보리스트{};
  Part<Button> 승급하기버튼;
  Part<Object> offer;  // what the next promotion asks
  Part<Text> all_done;

  static void Light(const Marks& marks, int count) {
    for (int i = 0; Image * mark : marks) {
      mark->look.grey = i++ >= count;
      mark->object().alpha = mark->look.grey ? 0.35f : 1;
    }
  }
  // What a promotion does, before it and after it.
  static std::string GainOf(const NextPromotion& promotion) {
    const auto damage = [&](int step) {
      return "+" + Publiclibrary::NumberToUnit(실제_용병데미지적용(promotion.soldier, step)) + "%";
    };
    return SoldierText("승급_피해량", GameManager::EnumToString(promotion.soldier),
                       NowAndNext(damage(promotion.step - 1), damage(promotion.step)));
  }
  void Promote() {
    if (!승급하기().Run()) return;
    Burst(용병이미지->object());
    Confetti(용병이미지->object());
  }
  void Refresh() override {
    const NextPromotion next = 승급조건가져오기();
    const std::string& name = GameManager::EnumToString(next.soldier);
    용병이미지->Show(next.soldier);
    용병이름_Text->Set(name);
    Light(이전승급도별_img, next.step - 1);
    Light(승급도별_img, next.step);
    승급효과_Text->object().Show(!next.all_done);
    승급효과_Text->Fill(next.step - 1, next.step);
    승급특수효과_Text->Set(next.soldier == SoldierType::톰 ? SoldierText("승급_특수효과없음") : "");
    피해량->Set(next.all_done ? "" : GainOf(next));
    ShowCondition(*승급조건_Text, SoldierText("승급_조건", name, "A", next.pieces), next.has_pieces);
    ShowCondition(*승급조건_2_Text, SoldierText("승급_조건_2", name, 1, next.slot_level), next.has_slot);
    const PaidAction promotion = 승급하기();
    for (size_t i = 0; i < 재화정보리스트.size(); ++i) 재화정보리스트[i]->Setting(promotion, i);
    승급하기버튼->SetText(SoldierText("승급하기", name));
    승급하기버튼->SetLook(promotion.WouldRun() ? theme::kGold : theme::kGrey);
    offer->Show(!next.all_done);
    all_done->object().Show(next.all_done);
  }
};

void MarkRow(Ui& ui, SoliderPromotion_Info::Marks& marks) {
  ui.Row([&] {
    for (Image*& mark : marks) mark = ui.Image("🎖️", {.width = 64, .height = 64});
  });
}

const Template kPromotion =
    MercenaryPopup<SoliderPromotion_Info>("용병승급", "용병", [](Ui& ui, SoliderPromotion_Info& popup) {
      Head(ui, {.title = "승급_제목",
                .about = "승급_설명",
                .picture = "🎖️",
                .color = theme::kYellow,
                .goods = {Reword::용병의징표, Reword::용병초월티켓, Reword::전직티켓, Reword::용병포인트}});
      ui.Panel(theme::kRibbon, {.flow = Flow::Column, .gap = 8, .padding = 18, .across = Across::Center}, [&] {
        popup.용병이미지 = SoldierFigure(ui, 320);
        popup.용병이름_Text = ui.Text({}, theme::kTitle);
        ui.Row({.gap = 24}, [&] {
          MarkRow(ui, popup.이전승급도별_img);
          ui.Text("→", theme::kTitle);
          MarkRow(ui, popup.승급도별_img);
        });
        popup.승급효과_Text = ui.Text("승급_효과", theme::kHeading);
        popup.피해량 = ui.Text({}, theme::kCentered);
        popup.승급특수효과_Text = ui.Text({}, theme::kNote);
      });
      popup.offer = ui.Column({.gap = 12}, [&] {
        ui.Panel(theme::kWell, {.flow = Flow::Column, .gap = 8, .padding = 18}, [&] {
          popup.승급조건_Text = ui.Text({}, theme::kCentered);
          popup.승급조건_2_Text = ui.Text({}, theme::kCentered);
        });
        ui.Panel(theme::kWell, {.flow = Flow::Row, .gap = 44, .padding = 12, .along = Align::Center}, [&] {
          for (Material_Box*& price : popup.재화정보리스트) price = PriceBox(ui);
        });
        popup.승급하기버튼 = ui.Button("승급하기", theme::kGold, {.height = 80});
        popup.승급하기버튼->OnClick([&popup] { popup.Promote(); });
      });
      popup.all_done = ui.Text("승급_최대", theme::Colored(theme::kTitle, theme::kYellow), {.height = 80});
    });

}  // namespace
