#include "battle/run/contents_ui.h"

#include "battle/damage.h"
#include "battle/run/dungeon_exit.h"
#include "engine/motion/tween.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

using 데미지타입 = 피해량측정기::데미지타입;

// Adds up what each of those who fight has dealt. A row comes with its first hit.
struct DamageMeter : Component {
  struct Row {
    Object* row;
    Text* text;
    BigInteger total;
  };
  std::array<Row, 3> rows;  // by 데미지타입
  Part<Object> 딜미터기;
  Part<Button> 딜미터기열기, 딜미터기닫기;

  void Created() override {
    WhileShown(피해량측정기::딜미터기이벤트,
               [this](데미지타입 by, const BigInteger& damage) { Set_Damage(by, damage); });
    딜미터기열기->OnClick([this] { Open(true); });
    딜미터기닫기->OnClick([this] { Open(false); });
    for (Row& row : rows) row.row->Hide();
    Open(false);
  }

  void Open(bool open) {
    딜미터기->Show(open);
    딜미터기열기->object().Show(!open);
  }

  void Set_Damage(데미지타입 by, const BigInteger& damage) {
    Row& row = rows.at(static_cast<size_t>(by));
    row.total += damage;
    row.text->Set(Publiclibrary::Change_Unit(row.total));
    row.row->Show(row.total > 0);
  }
};

constexpr float kSide = 12, kIcon = 72;
constexpr float kTop = 84, kFight = 322;  // below the main interface's header, and below the bars

void AddMeter(Ui& ui, DamageMeter& meter) {
  meter.딜미터기열기 =
      ui.Button(theme::kBlue, {.width = kIcon, .height = kIcon}, [&] { ui.Image("📊", {.width = 46, .height = 46}); });
  Panel* panel = ui.Panel(theme::kCard, {.width = 340, .flow = Flow::Column, .gap = 8, .padding = 12}, [&] {
    ui.Row({.gap = 8}, [&] {
      ui.Text("제목", theme::kBody, {.grow = 1});
      meter.딜미터기닫기 = ui.Button("×", theme::kBlue, {.width = 44, .height = 44, .padding = 2});
    });
    constexpr std::pair<const char*, const char*> kWho[]{{"⚔️", "모험가"}, {"🛡️", "용병"}, {"🤝", "도우미"}};
    for (size_t i = 0; i < meter.rows.size(); ++i) {
      meter.rows[i].row = ui.Row({.gap = 8}, [&] {
        ui.Image(kWho[i].first, {.width = 28, .height = 28});
        ui.Text(kWho[i].second, theme::kNote, {.grow = 1});
        meter.rows[i].text = ui.Text({}, theme::kLevel);
      });
    }
  });
  meter.딜미터기 = &panel->object();
}

void AddContents(Ui& ui, ContentsUI& screen) {
  ui.Set({.fill = true});
  screen.Current_Floor = ui.Text({}, theme::kTitle, {.width = 520, .anchor = {0.5f, 0}, .offset = {0, 168}});
  screen.bars = ui.Column({.width = 520, .gap = 8, .anchor = {0.5f, 0}, .offset = {0, 218}}, [&] {
    screen.boss = ui.Row({.gap = 10}, [&] {
      ui.Image("👹", {.width = 44, .height = 44});
      screen.BossHp = &HealthBar::Make(ui, theme::kCrimson, {.height = 28, .grow = 1});
    });
    screen.result = ui.Text({}, theme::kTitle);
    screen.clock = ui.Row({.gap = 10}, [&] {
      ui.Image("⏳", {.width = 44, .height = 44});
      screen.Timer_slider = ui.Bar(theme::kYellow, {.height = 18, .grow = 1});
      screen.time = ui.Text({}, theme::Sized(theme::kOutside, 26));
    });
  });
  ui.Part<DamageMeter>({.anchor = {0, 0}, .offset = {kSide, kFight}}, [&](DamageMeter& meter) {
    AddMeter(ui, meter);
    screen.딜미터기열기 = meter.딜미터기열기;
  });
  screen.던전나가기 = ExitDoor(ui, {kSide, kTop});
}

void ShowExample(Object& made) {
  ContentsUI& screen = *made.Get<ContentsUI>();
  screen.UI_Start();
  screen.Timer_slider->SetLimits(0, 60);
  screen.Timer_slider->Set(42);
  screen.BossHp->Set(0.64f);
  screen.Current_Floor->Set("123");
  made.GetBelow<DamageMeter>()->Open(true);
  피해량측정기::딜미터기이벤트(데미지타입::모험가, 51234567);
  피해량측정기::딜미터기이벤트(데미지타입::용병, 834567);
}

const Template kContentsUi(Template::Kind::Panel, "ContentsUI", Screen<ContentsUI>("피해량측정기", AddContents),
                           ShowExample);

}  // namespace

ContentsUI& ContentsUI::Make(Object& parent) {
  ContentsUI* made = nullptr;
  parent.NewChild("ContentsUI", [&](Object& canvas) {
    canvas.SetSpace(Space::Canvas);
    canvas.SetOrder(Layer::PoPUp, 0);
    made = kContentsUi.Make(canvas).Get<ContentsUI>();
  });
  return *made;
}

void ContentsUI::Created() {
  WhileAlive(Timer_slider->Changed, [this](float seconds) {
    time->Set(time_text ? time_text(seconds) : std::to_string(static_cast<int>(std::ceil(seconds))));
  });
  던전나가기->OnClick([this] {
    World::Get().SetTimeScale(1);
    AskToLeave(paid_before ? Loss::RunAndEntry : Loss::Run);
  });
  bars->Hide();
  result->object().Hide();
}

void ContentsUI::UI_Start() {
  bars->Show();
  bars->scale = {1.3f, 0.2f};
  Tween::ScaleTo(*bars, {1, 1}, 0.3f, Ease::OutBack).Play();
}
