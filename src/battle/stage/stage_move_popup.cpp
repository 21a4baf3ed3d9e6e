#include "battle/stage/stage.h"
#include "goods/popup_head.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/info_button.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr int kMaxCount = 100;  // stages that can be chosen, from the highest down

struct StageMove_Item : Component {
  Part<Button> MoveStage;
  Part<Image> Special_Reword, GoldImage;
  Part<Text> Stage_Text, GoldText, ExpText;
  Part<Object> SelectedStage, PlusImg;

  void Init(int stage, const Stage_MonsterInfo& info, bool selected, std::function<void()> choose) {
    const bool bonus = info.Bonus_Type != Stage_Special::없음;
    SelectedStage->Show(selected);
    MoveStage->panel->look = selected ? theme::kGreyPanel : theme::kBluePanel;
    MoveStage->OnClick(selected ? nullptr : std::move(choose));
    Special_Reword->Set(bonus ? GameManager::Reword_EnumToImg(Stage::Special_Reword(info.Bonus_Type).reword) : "⚔️");
    PlusImg->Show(bonus);
    Stage_Text->Set(TextsOf{LocalTableType::스테이지이동}(bonus ? "보너스스테이지" : "일반스테이지", stage));
    Stage_Text->SetColor(bonus ? theme::kYellow : theme::kWhite);
    GoldImage->Set(
        GameManager::Reword_EnumToImg(info.Gold_Type == Monster_Gold_Type::골드 ? Reword::골드 : Reword::백금화));
    GoldText->Set(Publiclibrary::Times(info.Gold, "x "));
    ExpText->Set(Publiclibrary::Times(info.Exp, "x "));
  }
};

// Takes the player back to a stage that he has reached, to fight there again.
struct StageMove : PopUp_abstract {
  Part<Text> MaxStage, CurrentStage, Question;
  Part<List<StageMove_Item>> Root;
  Part<Object> Final_Panel;
  Part<Button> Final_Panel_Yes_Btn, Final_Panel_No_Btn;
  int SelectStage = 0;

  void Started() override {
    PopUp_abstract::Started();
    Final_Panel_Yes_Btn->OnClick([this] { Final_Yes(); });
    BackButton(*Final_Panel_No_Btn, *Final_Panel);
    WhileAlive(Game().Of<Stage>().Select_Stage.Changed, [this](int) { Close(); });  // its list is out of date
    Init();
  }

  void Init() {
    const Stage& stage = Game().Of<Stage>();
    const int highest = stage.current_Stage;
    MaxStage->Fill(highest);
    CurrentStage->Fill(*stage.Select_Stage);
    Root->Show(static_cast<size_t>(std::min(highest, kMaxCount)), [this, highest](StageMove_Item& row, size_t index) {
      const Stage& now = Game().Of<Stage>();
      const int number = highest - static_cast<int>(index);
      row.Init(number, now.monsters.at(static_cast<size_t>(number) - 1), number == now.Select_Stage,
               [this, number] { SelectButton(number); });
    });
  }

  void SelectButton(int stage) {
    SelectStage = stage;
    Question->Fill(stage);
    Popup_On(*Final_Panel);
  }

  void Final_Yes() {
    GameManager& game = Game();
    game.Of<Stage>().Select_Stage = SelectStage;
    Save();
    game.InStartFadeAnim("MainScene");
  }
};

void FillRow(Ui& ui, StageMove_Item& row) {
  ui.Set({.height = 92});
  const Box content{.flow = Flow::Row, .gap = 12, .padding = {16, 8}, .fill = true};
  row.MoveStage = ui.Button(theme::kBlue, content, [&] {
    ui.Free({.width = 60, .height = 60}, [&] {
      row.Special_Reword = ui.Image({}, {.width = 54, .height = 54});
      row.PlusImg = &ui.Image("✨", {.width = 28, .height = 28, .anchor = {1, 0}})->object();
    });
    row.Stage_Text = ui.Text({}, theme::kHeading, {.grow = 1});
    row.SelectedStage = &ui.Image("📍", {.width = 40, .height = 40})->object();
    ui.Column({.width = 226, .gap = 2}, [&] {
      ui.Row({.gap = 8}, [&] {
        row.GoldImage = ui.Image({}, {.width = 30, .height = 30});
        row.GoldText = OneLine(ui, theme::kBody, {.grow = 1});
      });
      ui.Row({.gap = 8}, [&] {
        ui.Image(GameManager::Reword_EnumToImg(Reword::EXP), {.width = 30, .height = 30});
        row.ExpText = ui.Text({}, theme::kBody, {.grow = 1});
      });
    });
  });
}

const Template kStageMove = Popup<StageMove>(
    "스테이지이동",
    [](Ui& ui, StageMove& popup) {
      Head(ui, {.title = "제목", .picture = "🗺️", .color = theme::kViolet});
      InfoButton(ui, nullptr, "제목", "설명", kInfoInHead);
      ui.Panel(theme::kWell, {.flow = Flow::Row, .padding = {18, 12}}, [&] {
        popup.MaxStage = ui.Text("최대스테이지", theme::kBody, {.grow = 1});
        popup.CurrentStage = ui.Text("진행스테이지", theme::kBody, {.grow = 1});
      });
      popup.Root = ui.List<StageMove_Item>(92, {.height = 900}, FillRow);

      const Box window{.width = 560, .flow = Flow::Column, .gap = 22, .padding = 26, .apart = true};
      popup.Final_Panel = &ui.Panel(theme::kSheet, window, [&] {
                               popup.Question = ui.Text("이동확인", theme::kCentered);
                               ui.Row({.gap = 16}, [&] {
                                 popup.Final_Panel_No_Btn =
                                     ui.Button("아니요", theme::kBlue, {.height = 64, .grow = 1});
                                 popup.Final_Panel_Yes_Btn = ui.Button("이동", theme::kGold, {.height = 64, .grow = 1});
                               });
                             })->object();
      popup.Final_Panel->Hide();
    },
    [](StageMove&) {
      Stage& stage = Game().Of<Stage>();
      stage.current_Stage.Quiet(250);
      stage.Select_Stage.Quiet(247);
    });

}  // namespace
