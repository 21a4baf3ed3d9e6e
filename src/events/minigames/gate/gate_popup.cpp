#include "engine/base/device.h"
#include "events/minigames/game_screens.h"
#include "events/minigames/gate/gate_run.h"
#include "shell/links.h"
#include "shell/parts/lines.h"
#include "shell/tabs.h"

using namespace engine;

namespace {

struct SecretGate_Info : PopUp_abstract {
  Part<Tabs> courses;
  Part<RankingList> ranking;
  Part<Object> floors;
  Part<Text> leader;
  std::optional<int64_t> top;  // the best floor of today; none while it isn't known

  GateCourse Course() const { return static_cast<GateCourse>(courses->Selected()); }

  void Created() override {
    WhileShown(courses->Changed, [this](int) {
      ranking->Load(RowsOf(RankingOf(Course())));
      top.reset();
      ShowFloors();
    });
  }
  void Started() override {
    PopUp_abstract::Started();
    ShowFloors();
  }
  void Frame() override {
    std::optional<int64_t> best;
    if (!ranking->Entries().empty()) best = ranking->Entries().front().score;
    if (ranking->IsEmpty()) best = 0;
    if (std::exchange(top, best) != best) ShowFloors();
  }

  std::string Barred() const {
    return !HasGateEntry() ? kGate.Say("입장완료") : top >= FloorsOf(Course()) ? kGate.Say("코스마감") : "";
  }

  // How far anybody has come today.
  void ShowFloors() {
    const int count = FloorsOf(Course());
    floors->DestroyChildren();
    Ui ui(*floors, {});
    for (int floor = 1; floor <= count; ++floor) {
      const float height = 20 + 36.f * static_cast<float>(floor) / static_cast<float>(count);
      PanelLook step = floor <= top.value_or(0) ? theme::Bar(theme::kGreen) : theme::kFrame;
      step.radius = 5;
      ui.Panel(step, {.height = height, .grow = 1});
    }
    leader->Set(!top       ? "-"
                : *top < 1 ? kGate.Say("기록없음")
                           : kGate.Say(*top < count ? "선두" : "정복됨", ranking->Entries().front().nickname, *top));
  }
};

const Template kEntry = GamePopup<SecretGate_Info>(kGate, {}, [](Ui& ui, SecretGate_Info& popup) {
  HowToPlay(ui, kGate);
  popup.courses = ui.Tabs<Info_Tab>();
  ui.Row({.gap = 8}, [&] {
    for (const GateCourse course : {GateCourse::층10, GateCourse::층15, GateCourse::층20}) {
      Button* tab = ui.Button("코스", theme::kBlue, {.height = 56, .grow = 1});
      tab->label->Fill(FloorsOf(course));
      popup.courses->Add(*tab);
    }
  });
  ui.Panel(theme::kWell, {.flow = Flow::Column, .gap = 6, .padding = {16, 10}}, [&] {
    popup.floors = ui.Row({.height = 56, .gap = 4, .across = Across::End}, nullptr);
    popup.leader = PlainLines(ui, theme::kSmall);
  });
  popup.ranking = Ranks(ui, RankingOf(GateCourse::층10), 420);
  EnterRow(
      ui, kGate, [&popup] { EnterSecretGate(popup.Course()); },
      [&] {
        ui.Text("하루한번", theme::kCentered, {.grow = 1.5f});
        if (*kGateGuidePage == 0) return;
        ui.Button("공략이동", theme::kBlue, {.height = 80, .grow = 1})->OnClick([] {
          device::OpenLink(kGateGuidePage);
        });
      },
      [&popup] { return popup.Barred(); });
});

}  // namespace
