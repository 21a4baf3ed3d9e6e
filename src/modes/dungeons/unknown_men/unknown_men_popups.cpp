#include "goods/goods_widgets.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/dungeons/unknown_men/unknown_men.h"
#include "modes/hub/last_try.h"
#include "modes/hub/mode_screens.h"
#include "modes/hub/mode_visits.h"
#include "progress/quests/quest_line.h"
#include "shell/parts/amount_picker.h"
#include "shell/parts/finger_marks.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr TextsOf Say{LocalTableType::알수없는자입장};

// --- The entry ---

struct UnKnown_Info : PopUp_abstract {
  OpponentCard man;
  Part<AmountPicker> floors;  // from 1
  Part<Text> MyMaxFloor_text, higher;
  Part<Button> EnterBtn;
  std::array<MaterialSetting*, kUnknownFixedReward + 1> ItemList{};  // by the rewards' numbers

  void Started() override {
    PopUp_abstract::Started();
    kUnknownMenWins.Renew();
    const ChallengeStage& men = Challenges();
    floors->on_change = [this](int floor) { 보스데이터갱신(floor - 1); };
    floors->SetRange(1, static_cast<int>(men.Unknown_Men_Data.size()));
    const int best = std::min(*men.Unknown_MaxClearFloor, floors->Most() - 1) + 1;
    // Another win on his best floor would use up an entry and bring his quest no further.
    const bool asked = CurrentQuest::AsksFor(QuestType::Modes, std::to_underlying(컨텐츠_Type::알수없는자));
    floors->Set(asked ? std::min(best + 1, floors->Most()) : best);
    MyMaxFloor_text->Set(Say("N층", best));
    const bool rises = best < floors->Most() && !IsHopeless(kUnknownMen, men.Unknown_Men_Data.at(best).Hp);
    FollowEntries(*this, kUnknownMen, [this, &men, rises] {
      higher->object().Show(rises && UnknownWinsLeft() > 0);
      EnterBtn->label->Fill(UnknownWinsLeft(), men.Unknown_Max_Enter_Count);
      EnterBtn->SetLook(UnknownWinsLeft() > 0 ? theme::kGold : theme::kGrey);
    });
    EnterBtn->OnClick([this] { EnterUnknownMen(floors->Amount() - 1); });
  }

  void 보스데이터갱신(int SelectIndex) {
    if (SelectIndex < 0) return;  // a chart without floors
    const Unknown_Men_Struct& row = Challenges().Unknown_Men_Data.at(static_cast<size_t>(SelectIndex));
    man.heading->Set(Say("N층", SelectIndex + 1));
    man.Show(row.Hp, row.Damage, row.Armor, row.Magic_armor);
    floors->현재카운트->Set(Say("N층/N층", SelectIndex + 1, floors->Most()));
    for (size_t i = 0; i < ItemList.size(); ++i) ItemList[i]->Set(Unknown_Getreword(static_cast<int>(i), SelectIndex));
  }
};

const Template kEntry = Popup<UnKnown_Info>("알수없는자입장", [](Ui& ui, UnKnown_Info& popup) {
  ModeHead(ui, kUnknownMen, &Game().Of<ModeVisits>().UnknownMen_UI);
  popup.man = Opponent(ui, kUnknownMen);
  popup.floors = AmountSlider(ui);
  Facts(ui, [&] {
    popup.MyMaxFloor_text = Fact(ui, "🏅", "최고층");
    popup.higher = ui.Text("높은층", theme::kNote);
  });
  const auto card = [&](std::string_view title, float grow, const Ui::Fill& goods) {
    const Box box{.grow = grow, .flow = Flow::Column, .gap = 8, .padding = 12, .across = Across::Center};
    ui.Panel(theme::kCard, box, [&] {
      ui.Text(title, theme::kSmall);
      goods();
    });
  };
  ui.Row({.gap = 12, .across = Across::Stretch}, [&] {
    card("클리어보상", 1, [&] { ui.Free({.grow = 1}, [&] { popup.ItemList.back() = GoodsFrame(ui, {}, 132); }); });
    card("랜덤보상", 2, [&] {
      ui.Grid(3, {.width = 320, .gap = 10}, [&] {
        for (int i = 0; i < kUnknownFixedReward; ++i) popup.ItemList[i] = GoodsFrame(ui, {}, 100);
      });
    });
  });
  ui.Row({.gap = 16}, [&] {
    ui.Button("보스패턴", theme::kBlue, {.height = 76, .grow = 1})->OnClick([] {
      PopupManager::Open_PopUP("보스패턴정보");
    });
    popup.EnterBtn = ui.Button("입장", theme::kGold, {.height = 76, .grow = 2});
  });
});

// --- The reward ---

struct UnKnown_Sucess : ModeResult {
  UnKnown_Sucess() : ModeResult(20) {}
  Part<RewardRow> rewards;
  Part<Object> of_pet;  // the heading of what only a pet's ability brings

  void Init(std::vector<_Reword_Item> paid) {
    if (paid.back().Count == 0) {
      paid.pop_back();
      of_pet->Hide();
    }
    rewards->Arrive(paid);
  }
};

const Template kReward = Popup<UnKnown_Sucess>(
    "알수없는자보상",
    [](Ui& ui, UnKnown_Sucess& popup) {
      ResultHead(ui, kUnknownMen.row.look, "제목", "🏆");
      ui.Column({.gap = 6}, [&] {
        ui.Row({.gap = 10, .along = Align::Center}, [&] {
          for (const char* source : {"클리어보상", "랜덤보상", "특수보상"}) {
            popup.of_pet = &ui.Text(source, theme::Aligned(theme::kLevel, Align::Center), {.width = 184})->object();
          }
        });
        popup.rewards = Rewards(ui, 114);
      });
      ResultCountdown(ui, popup, "자동입장");
      Button& back = *ui.Button("돌아가기", theme::kGold, {.height = 76});
      back.object().name = kGoOn;
      ModeResult::OnLeaving(back);
    },
    [](UnKnown_Sucess& popup) {
      popup.Init({{Reword::바친제물, 12}, {Reword::스피넬, 2500}, {Reword::어빌리티석, 0}});
    });

}  // namespace

void OpenUnknownMenReward(const std::vector<_Reword_Item>& paid) {
  PopupManager::Open<UnKnown_Sucess>("알수없는자보상").Init(paid);
}
