#include "engine/motion/tween.h"
#include "goods/can_pay.h"
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "growth/potential/potential.h"
#include "growth/potential/potential_actions.h"
#include "growth/relics/relics.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "player/stats/stat_pictures.h"
#include "shell/game_manager.h"
#include "shell/info_button.h"
#include "shell/parts/cards.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr std::string_view kCyan = "<color=cyan>", kEnd = "</color>";

// By 잠재능력종류. Attack is orange, critical hits are violet.
constexpr std::array kColors{theme::kOrange, theme::kOrange, theme::kOrange, theme::kViolet,
                             theme::kViolet, theme::kGreen,  theme::kYellow};

struct Potential_Item {
  LevelCell* cell;
  Material_Box *TestTower_Medal_Count, *Artifacts_Count;
  Button* Reinforce;
};

// The potential: seven stats that are raised with tower medals and processed debris, and the awakening that raises
// their limit.
struct Potential_Info : PopUp_abstract {
  Part<Text> AwakeningStep, TotalDamage, PureHP, TotalPotentialReinforceStep, complete;
  Part<Slider> progress;
  Part<Material_Box> AwakeningCost;
  Part<Button> ToAwaken;
  std::array<Potential_Item, kColors.size()> Stats{};

  Potential& potential = Game().Of<Potential>();

  void Started() override {
    PopUp_abstract::Started();
    ToAwaken->OnClick([this] {
      if (!PotentialAwakening().Run()) return;
      Update();
      for (const Part<Text>& raised : {AwakeningStep, TotalDamage, PureHP}) Tween::Swell(raised->object()).Play();
      for (const Potential_Item& item : Stats) item.cell->Celebrate();
    });
    for (size_t i = 0; i < Stats.size(); ++i) {
      Stats[i].Reinforce->OnClick([this, i] {
        if (!StatReinforce(i).Run()) return;
        Update();
        Stats[i].cell->Celebrate();
      });
      Stats[i].Reinforce->ClickWhileHeld();
    }
    Update();
  }

  void Shown() override { AllInfo_InsertLog("입장"); }
  void Hidden() override { AllInfo_InsertLog("퇴장"); }

  void AllInfo_InsertLog(std::string_view passage) const {
    Json content{{"입장여부", passage}, {"각성단계", *potential.잠재능력각성단계}};
    for (size_t i = 0; i < potential.잠재능력_강화단계들.size(); ++i) {
      content[EnumName(static_cast<Potential::잠재능력종류>(i)) + "Lv"] = *potential.잠재능력_강화단계들[i];
    }
    content["시험의탑메달"] = *Game().Of<ChallengeStage>().TestTower_Medal;
    content["잔해가공품"] = *Game().Of<Relics>().Artifacts;
    Publiclibrary::Queue_Log("잠재능력", content);
  }

  void Update() {
    AwakeningInfoUpdate();
    for (size_t i = 0; i < Stats.size(); ++i) StatInfoUpdate(i);
  }

  void AwakeningInfoUpdate() {
    const int step = potential.잠재능력각성단계;
    const bool last = potential.잠재능력최대각성();
    const auto show = [&](Text& text, int Potential::잠재능력각성정보::* amount, const char* unit) {
      const auto value = [&](int at) { return "+" + Publiclibrary::Change_Unit(potential.GainOf(at, amount)) + unit; };
      text.Fill(NowAndNext(InColor(value(step), theme::kCyan), last ? "" : value(step + 1)));
    };
    const int sum = potential.잠재능력강화총합();
    AwakeningStep->Fill(kCyan, step, kEnd);
    show(*TotalDamage, &Potential::잠재능력각성정보::TotalDamage, "%");
    show(*PureHP, &Potential::잠재능력각성정보::PureHP, "");
    const int needed = potential.잠재능력강화종합_각성조건();
    TotalPotentialReinforceStep->Fill(sum, last ? "-" : std::to_string(needed));
    progress->Set(last ? 1 : Publiclibrary::Change_BigIntegerToFloat(sum, needed));
    const PaidAction awakening = PotentialAwakening();
    AwakeningCost->Setting(awakening, 0);
    ToAwaken->object().Parent()->Show(!last);
    complete->object().Show(last);
    ToAwaken->SetLook(awakening.WouldRun() ? theme::kGold : theme::kGrey);
  }

  void StatInfoUpdate(size_t index) {
    const Potential_Item& item = Stats[index];
    const int level = potential.잠재능력_강화단계들[index];
    const auto bonus = [&](int at) {
      return Publiclibrary::Change_Unit(BigInteger(Potential::잠재능력강화효율[index]) * at) + "%";
    };
    const auto kind = static_cast<Potential::잠재능력종류>(index);
    item.cell->Show({.picture = StatPicture(EnumName(kind)),
                     .name = TextsOf{LocalTableType::잠재능력능력치정보}(EnumName(kind)),
                     .level = level,
                     .max_level = potential.잠재능력현재각성정보().MaxStats,
                     .now = bonus(level),
                     .next = bonus(level + 1),
                     .color = kColors[index]});
    const PaidAction reinforcement = StatReinforce(index);
    item.TestTower_Medal_Count->Setting(reinforcement, 0);
    item.Artifacts_Count->Setting(reinforcement, 1);
    item.Reinforce->SetLook(reinforcement.WouldRun() ? theme::kGold : theme::kGrey);
  }
};

// A button below the parts of its price.
Button* WithPrices(Ui& ui, std::string_view label, const Ui::Fill& prices) {
  Button* button = nullptr;
  ui.Column({.width = 190, .gap = 4}, [&] {
    ui.Row({.height = 38, .gap = 14, .along = Align::Center}, prices);
    button = ui.Button(label, theme::kGold, {.height = 54});
  });
  return button;
}

void Awakening(Ui& ui, Potential_Info& popup) {
  ui.Panel(theme::kCard, {.flow = Flow::Column, .gap = 8, .padding = 14}, [&] {
    ui.Row({.gap = 14}, [&] {
      ui.Column({.grow = 1, .gap = 2}, [&] {
        popup.AwakeningStep = ui.Text("각성단계", theme::kHeading);
        popup.TotalDamage = ui.Text("총데미지증가", theme::kNote);
        popup.PureHP = ui.Text("순수HP증가", theme::kNote);
      });
      popup.ToAwaken = WithPrices(ui, "각성", [&] { popup.AwakeningCost = PriceBox(ui, {}); });
      popup.complete = MaxMark(ui, {.width = 190});
    });
    ui.Row({.gap = 14}, [&] {
      popup.TotalPotentialReinforceStep = ui.Text("강화합계", theme::kLevel);
      popup.progress = ui.Bar(theme::kGreen, {.height = 18, .grow = 1});
    });
  });
}

const Template kPotentialPopup = Popup<Potential_Info>("잠재능력", [](Ui& ui, Potential_Info& popup) {
  Head(ui,
       {.title = "제목", .picture = "🧬", .color = theme::kGreen, .goods = {Reword::시험의탑메달, Reword::잔해가공품}});
  Awakening(ui, popup);
  ui.Column({.gap = 8}, [&] {
    for (Potential_Item& item : popup.Stats) {
      const auto action = [&] {
        item.Reinforce = WithPrices(ui, "강화", [&] {
          item.TestTower_Medal_Count = PriceBox(ui, {});
          item.Artifacts_Count = PriceBox(ui, {});
        });
      };
      item.cell = LevelRow(ui, action, {.height = 118});
    }
  });
  InfoButton(ui, nullptr, "도움말", "도움말_내용", kInfoInHead);
});

const DotRule kDot("잠재능력", [] {
  if (Game().Of<PlayerInfo>().swordsmanship_Level < kPotentialLevel) return false;
  return PotentialAwakening().WouldRun() ||
         std::ranges::any_of(std::views::iota(size_t{0}, kColors.size()),
                             [](size_t stat) { return IsCheap(StatReinforce(stat)); });
});

}  // namespace
