#include "goods/paid_action.h"
#include "goods/popup_head.h"
#include "growth/relics/relics.h"
#include "modes/challenges/challenge_stage.h"
#include "player/potential.h"
#include "shell/game_manager.h"
#include "shell/info_button.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

constexpr std::string_view kCyan = "<color=cyan>", kGreen = "<color=#80FF3B>", kEnd = "</color>";
constexpr std::array kIcons{"💪", "🌟", "🗡️", "💥", "🎯", "❤️", "💰"};  // by 잠재능력종류

std::string Unit(const BigInteger& number) { return Publiclibrary::Change_Unit(number); }

// What is held and what is needed; a number that is out of reach shows as a dash.
std::string HeldOf(int held, int needed) {
  const bool reachable = needed < std::numeric_limits<int>::max();
  return Format("{0}{1}{2} / {3}", kGreen, Unit(held), kEnd, reachable ? Unit(needed) : "-");
}

struct Potential_Item : Component {
  Part<Text> Stats, TestTower_Medal_Count, Artifacts_Count, ReinforceLevel;
  Part<Button> Reinforce;
};

// The potential: seven stats that are raised with tower medals and processed debris, and the awakening that raises
// their limit.
struct Potential_Info : PopUp_abstract {
  Part<Text> TestTower_Medal_Count, Artifacts_Count, AwakeningStep, TotalDamage, PureHP, TotalPotentialReinforceStep,
      AwakeningCost;
  Part<Button> ToAwaken;
  std::array<Potential_Item*, 7> Stats{};

  Potential& potential = *GameManager::instance->potential;
  engine::Property<int>& medals = GameManager::instance->challengeStage->TestTower_Medal;
  engine::Property<int>& debris = GameManager::instance->relics->Artifacts;

  void Started() override {
    PopUp_abstract::Started();
    ToAwaken->OnClick([this] { PotentialAwakening(); });
    for (size_t i = 0; i < Stats.size(); ++i) Stats[i]->Reinforce->OnClick([this, i] { StatReinforce(i); });
    Update();
  }

  void Shown() override { AllInfo_InsertLog("입장"); }
  void Hidden() override { AllInfo_InsertLog("퇴장"); }

  void AllInfo_InsertLog(std::string_view passage) const {
    Json content{{"입장여부", passage}, {"각성단계", *potential.잠재능력각성단계}};
    for (size_t i = 0; i < potential.잠재능력_강화단계들.size(); ++i) {
      content[EnumName(static_cast<Potential::잠재능력종류>(i)) + "Lv"] = *potential.잠재능력_강화단계들[i];
    }
    content["시험의탑메달"] = *medals;
    content["잔해가공품"] = *debris;
    Publiclibrary::Queue_Log("잠재능력", content);
  }

  void Update() {
    const auto& step = potential.잠재능력현재각성정보();
    const int sum = potential.잠재능력강화총합();
    const int needed_sum = potential.잠재능력강화종합_각성조건();
    const int needed_medals = potential.보유시험의탑메달_각성조건();
    TestTower_Medal_Count->Set(Unit(*medals));
    Artifacts_Count->Set(Unit(*debris));
    AwakeningStep->Fill(kCyan, *potential.잠재능력각성단계, kEnd);
    TotalDamage->Fill(kCyan, Unit(step.TotalDamage), kEnd);
    PureHP->Fill(kCyan, Unit(step.PureHP), kEnd);
    TotalPotentialReinforceStep->Set(HeldOf(sum, needed_sum));
    AwakeningCost->Set(HeldOf(medals, needed_medals));
    ToAwaken->SetLook(sum >= needed_sum && medals >= needed_medals ? theme::kGold : theme::kGrey);

    for (size_t i = 0; i < Stats.size(); ++i) {
      const int level = potential.잠재능력_강화단계들[i];
      const int each = Potential::잠재능력강화효율[i];
      const int medal_cost = Potential::강화당_시험의탑메달(level), debris_cost = Potential::강화당_잔해가공품(level);
      Potential_Item& item = *Stats[i];
      item.Stats->Fill(kCyan, Unit(BigInteger(each) * level), Unit(BigInteger(each) * (level + 1)), kEnd);
      item.ReinforceLevel->Fill(kGreen, level, kEnd, step.MaxStats);
      item.TestTower_Medal_Count->Set(HeldOf(medals, medal_cost));
      item.Artifacts_Count->Set(HeldOf(debris, debris_cost));
      const bool possible = medals >= medal_cost && debris >= debris_cost && level < step.MaxStats;
      item.Reinforce->SetLook(possible ? theme::kGold : theme::kGrey);
    }
  }

  void PotentialAwakening() {
    if (potential.잠재능력최대각성()) {
      return Publiclibrary::NoticePoPUP(GameManager::Text(LocalTableType::잠재능력, "알림_최대각성단계"));
    }
    PaidAction{
        .conditions = {{potential.잠재능력강화총합() >= potential.잠재능력강화종합_각성조건(), InfoType::조건부족}},
        .price = {{Reword::시험의탑메달, potential.보유시험의탑메달_각성조건()}},
        .log = {"잠재능력", {{"각성단계", *potential.잠재능력각성단계}, {"시험의탑메달", *medals}}},
        .change = [this] { ++potential.잠재능력각성단계; },
        .tables = {TableList::Potential},
        .tell = [this] { Update(); },
    }
        .Run();
  }

  void StatReinforce(size_t index) {
    auto& level = potential.잠재능력_강화단계들[index];
    const int medal_cost = Potential::강화당_시험의탑메달(level), debris_cost = Potential::강화당_잔해가공품(level);
    PaidAction{
        .conditions = {{medals >= medal_cost && debris >= debris_cost, InfoType::재화부족},
                       {level < potential.잠재능력현재각성정보().MaxStats, InfoType::최대강화}},
        .price = {{Reword::시험의탑메달, medal_cost}, {Reword::잔해가공품, debris_cost}},
        .log = {"잠재능력",
                {{"인덱스", index},
                 {"강화단계", *level},
                 {"필요시험의탑메달", medal_cost},
                 {"필요잔해가공품", debris_cost},
                 {"시험의탑메달", std::to_string(*medals)},
                 {"잔해가공품", std::to_string(*debris)}}},
        .change = [&level] { ++level; },
        .tables = {TableList::Potential},
        .save_after = 0.7f,
        .tell = [this] { Update(); },
    }
        .Run();
  }
};

void Held(Ui& ui, Reword kind, Part<Text>& count) {
  ui.Row({.grow = 1, .gap = 8, .along = Align::Center}, [&] {
    ui.Image(GameManager::Reword_EnumToImg(kind), {.width = 30, .height = 30});
    count = ui.Text(" ", theme::kNote);
  });
}

const Template kPotential = Popup<Potential_Info>("잠재능력", [](Ui& ui, Potential_Info& popup) {
  Head(ui, {.title = "제목", .picture = "🧬", .color = theme::kGreen});
  ui.Panel(theme::kWell, {.flow = Flow::Row, .padding = 10}, [&] {
    Held(ui, Reword::시험의탑메달, popup.TestTower_Medal_Count);
    Held(ui, Reword::잔해가공품, popup.Artifacts_Count);
  });
  ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 14, .padding = 16}, [&] {
    ui.Column({.grow = 1, .gap = 2}, [&] {
      popup.AwakeningStep = ui.Text("각성단계", theme::kHeading);
      popup.TotalDamage = ui.Text("총데미지증가", theme::kNote);
      popup.PureHP = ui.Text("순수HP증가", theme::kNote);
    });
    ui.Column({.width = 220, .gap = 4}, [&] {
      ui.Row({.gap = 8, .along = Align::Center}, [&] {
        ui.Text("강화합계", theme::kNote);
        popup.TotalPotentialReinforceStep = ui.Text(" ", theme::kNote);
      });
      Held(ui, Reword::시험의탑메달, popup.AwakeningCost);
      popup.ToAwaken = ui.Button("각성", theme::kGold, {.height = 56});
    });
  });
  ui.Scroll({.height = 900, .gap = 10}, [&] {
    for (size_t i = 0; i < popup.Stats.size(); ++i) {
      ui.Part<Potential_Item>({.flow = Flow::Row, .gap = 14, .padding = 12}, [&](Potential_Item& item) {
        popup.Stats[i] = &item;
        item.object().Add<Panel>(theme::kCard);
        ui.Panel(theme::kFrame, {.width = 72, .height = 72, .padding = 12},
                 [&] { ui.Image(kIcons[i], {.fill = true}); });
        ui.Column({.grow = 1, .gap = 0}, [&] {
          const auto kind = static_cast<Potential::잠재능력종류>(i);
          ui.Text({}, theme::kBody)->Set(GameManager::Text(LocalTableType::잠재능력능력치정보, EnumName(kind)));
          item.ReinforceLevel = ui.Text("강화단계", theme::kNote);
          item.Stats = ui.Text("효과", theme::kNote);
        });
        ui.Column({.width = 210, .gap = 2}, [&] {
          Held(ui, Reword::시험의탑메달, item.TestTower_Medal_Count);
          Held(ui, Reword::잔해가공품, item.Artifacts_Count);
          item.Reinforce = ui.Button("강화", theme::kGold, {.height = 48});
        });
      });
    }
  });
  InfoButton(ui, nullptr, "도움말", "도움말_내용", kInfoInHead);
});

}  // namespace
