#include "engine/motion/flourish.h"
#include "events/event.h"
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "progress/claims.h"
#include "progress/goal_row.h"
#include "progress/passes.h"
#include "progress/passes/track_view.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/parts/time_left.h"
#include "shell/popup.h"
#include "shell/red_dot.h"
#include "shell/tabs.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

namespace {

// --- The daily pass and the level passes ---

std::string TabName(size_t tab) { return "패스명_" + std::to_string(tab); }

// Each tab has the dot of its pass, and the icon those of all.
const std::vector<DotRule> kTabDots = [] {
  std::vector<DotRule> rules;
  for (size_t tab = 0; tab < kPassTabs; ++tab) {
    const auto waits = [tab] { return TrackOfTab(tab).Waits(); };
    rules.emplace_back(TabName(tab), waits, FollowClaims);
    rules.emplace_back("패스", waits, tab == 0 ? FollowClaims : nullptr);
  }
  return rules;
}();

struct Pass_Panel : PopUp_abstract {
  Part<PopupHead> head;
  Part<Info_Tab> tabs;
  Part<TrackView> view;

  void Created() override {
    WhileShown(tabs->Changed, [this](int tab) { OpenPanel(static_cast<size_t>(tab)); });
    OpenPanel(0);
  }

  void OpenPanel(size_t tab) {
    const RewardTrack& track = TrackOfTab(tab);
    head->title->Set(PassText(TabName(tab)));
    head->about->Set(tab == 0 ? PassText("설명")
                              : PassText("설명_레벨", track.Needs(0), track.Needs(track.Steps() - 1)));
    view->Show(track, PassText(tab == 0 ? "몬스터처치마리" : "현재레벨"));
  }
};

void BuildPasses(Ui& ui, Pass_Panel& popup) {
  popup.head = Head(ui, {.title = "패스명_0", .about = "설명", .picture = "🎫", .color = theme::kOrange});
  popup.tabs = ui.Tabs<Info_Tab>();
  const Box button{.height = 54, .padding = {4, 4}};
  ui.Grid(5, {.gap = 8}, [&] {
    for (size_t tab = 0; tab < kPassTabs; ++tab) {
      Button* choice = ui.Button(tab == 0 ? "탭_일일" : "탭_레벨", theme::kBlue, button);
      choice->label->Fill(tab);
      Ui on_button(choice->object(), {});
      DotOf(on_button, TabName(tab));
      popup.tabs->Add(*choice);
    }
    ui.Button("탭_휴일", {TintedCard(theme::kGreen), theme::kButtonText}, button)->OnClick([] {
      PopupManager::Open_PopUP("HolidayPass_Panel");
    });
  });
  popup.view = TrackViewOf(ui, 760);
}

const Template kPasses = Popup<Pass_Panel>("패스", BuildPasses, nullptr, kWideWindow);

// --- The event pass ---

struct EventPass_Root_Panel : PopUp_abstract {
  Part<Text> 누적이벤트재화개수;
  Part<Button> 누적재화받기;

  void Created() override {
    Event& season = Game().Of<Event>();
    WhileShown(season.Event_accrue_Goods, [this](int) { Update(); });
    WhileShown(season.Event_Package_Pass, [this](bool) { Update(); });
    WhileShown(season.Event_Package_Pass_Premium, [this](bool) { Update(); });
    누적재화받기->OnClick([this] {
      if (재화받기함수()) FlyGoods(누적재화받기->object(), Reword::이벤트재화);
    });
  }

  void Update() {
    누적이벤트재화개수->Fill(Game().Of<Event>().Event_accrue_Goods);
    누적재화받기->SetLook(AccruedGoodsWait() ? theme::kGold : theme::kGrey);
    Shine(누적재화받기->object(), AccruedGoodsWait());
  }
};

void BuildEventPass(Ui& window, EventPass_Root_Panel& popup) {
  Ui ui(window.Here(), "이벤트패스");
  Head(ui, {.title = "제목",
            .about = "이벤트종료일",
            .picture = "🏖️",
            .color = Color::Hex(0x5fe0d0),
            .goods = {Reword::이벤트재화},
            .beside = [&] { TimeLeftPill(ui)->Until(Store::End_Event_Day()); }})
      ->about->Fill(Store::End_Event_Day());
  ui.Panel(TintedCard(theme::kViolet), {.flow = Flow::Row, .gap = 12, .padding = 12}, [&] {
    GoodsFrame(ui, {Reword::이벤트재화, 0}, 76);
    ui.Column({.grow = 1}, [&] {
      popup.누적이벤트재화개수 = ui.Text("누적재화", theme::kBody);
      ui.Text("누적재화설명", theme::kNote);
    });
    popup.누적재화받기 = ui.Button("받기", theme::kGold, {.width = 130, .height = 60});
  });
  TrackViewOf(ui, 720)->Show(EventTrack(), ui.Find("몬스터처치수"));
}

const Template kEventPass = Popup<EventPass_Root_Panel>("EventPass_Root_Panel", BuildEventPass, nullptr, kWideWindow);

// --- The wisdom cave's pass ---

void BuildWisdomPass(Ui& window, PopUp_abstract&) {
  Ui ui(window.Here(), "패스");
  Head(ui, {.title = "지혜패스", .about = "지혜패스설명", .picture = "🦉", .color = theme::kViolet});
  TrackViewOf(ui, 840)->Show(WisdomTrack(), ui.Find("누적피해량"));
}

const Template kWisdomPass = Popup<PopUp_abstract>("WisdomPass_Info", BuildWisdomPass, nullptr, kWideWindow);

// --- The holiday pass ---

// Today's kills as a walk along milestones. It pays nothing.
struct HolidayPass_Panel : PopUp_abstract {
  static constexpr std::array kKills{200,  400,  600,  800,  1000, 1400, 1800, 2200,
                                     2600, 3000, 3600, 4200, 4800, 5400, 6000};
  struct Milestone {
    Part<Panel> stone;
    Part<Image> sight;
    Part<Connector> way;  // that leads here
  };
  std::array<Milestone, kKills.size()> section;
  Part<Text> Ms_Count;

  void Created() override {
    WhileShown(Game().Of<Passes>().Monster_Count, [this](int kills) { section_Check(kills); });
  }

  void section_Check(int kills) {
    Ms_Count->Fill(kills);
    for (size_t i = 0; i < section.size(); ++i) {
      const bool reached = kills >= kKills[i];
      section[i].stone->look = reached ? TintedCard(theme::kGreen) : theme::kLockedCard;
      section[i].stone->look.radius = 40;
      section[i].sight->look.grey = !reached;
      if (section[i].way) section[i].way->color = reached ? theme::kYellow : theme::kLockedCard.border;
    }
  }
};

void BuildHolidayPass(Ui& window, HolidayPass_Panel& popup) {
  constexpr size_t kColumns = 3;
  constexpr Vec2 kPitch{212, 152};
  constexpr std::array kSights{"🏡", "🌼", "🌳", "🧺", "🎣", "⛺", "🍄", "🗻",
                               "🚂", "🎡", "⛵", "🌴", "🐬", "🌅", "🎆"};
  Ui ui(window.Here(), "패스");
  Head(ui, {.title = "휴일패스", .about = "휴일패스설명", .picture = "🧳", .color = theme::kGreen});
  ui.Panel(theme::kWell, {.height = 52},
           [&] { popup.Ms_Count = ui.Text("마리", theme::Colored(theme::kTitle, theme::kYellow), {.fill = true}); });
  ui.Free({.height = 5 * kPitch.y - 20}, [&] {
    for (size_t i = 0; i < popup.section.size(); ++i) {
      // The way turns at the end of each line.
      const size_t line = i / kColumns, place = line % 2 == 0 ? i % kColumns : kColumns - 1 - i % kColumns;
      HolidayPass_Panel::Milestone& milestone = popup.section[i];
      const Box box{.width = 140,
                    .height = 122,
                    .flow = Flow::Column,
                    .padding = 12,
                    .across = Across::Center,
                    .anchor = {0.5f, 0},
                    .offset = {(static_cast<float>(place) - 1) * kPitch.x, static_cast<float>(line) * kPitch.y}};
      milestone.stone = ui.Panel(theme::kLockedCard, box, [&] {
        milestone.sight = ui.Image(kSights[i], {.width = 68, .height = 68});
        ui.Text("{0:N0}", theme::kSmall)->Fill(HolidayPass_Panel::kKills[i]);
      });
      if (i > 0) milestone.way = ui.Connect(popup.section[i - 1].stone->object(), milestone.stone->object());
    }
  });
}

const Template kHolidayPass = Popup<HolidayPass_Panel>("HolidayPass_Panel", BuildHolidayPass);

}  // namespace
