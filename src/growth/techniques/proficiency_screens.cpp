#include "engine/motion/flourish.h"
#include "goods/popup_head.h"
#include "growth/techniques/technique_actions.h"
#include "growth/techniques/technique_widgets.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/panel_page.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/tabs.h"

using namespace engine;

namespace {

// Each level of all four elements together is worth a per cent.
int64_t Swordsmanship_Get_Buff() {
  return Game().Of<PlayerInfo>().Sum_Property_Exp() / PlayerTechniques::kElementLevelExp;
}

// --- The page ---

// The four elements together, and their synergies.
struct Info_Property : Component {
  Part<Text> SwordSumBuff_Text;
  std::array<Part<Text>, kElements.size()> levels;

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().Info_Property_Get_Exp, [this](int64_t) { Shown(); });
  }
  void Shown() override {
    SwordSumBuff_Text->Fill(Swordsmanship_Get_Buff());
    for (size_t i = 0; i < levels.size(); ++i) levels[i]->Fill(Game().Of<PlayerInfo>().GetType_Level(kElements[i]));
  }
};

void FillPage(Ui& ui, Info_Property& page) {
  ui.Set({.flow = Flow::Column, .gap = 8, .fill = true});
  ui.Row({.gap = 8}, [&] {
    ui.Column({.grow = 1}, [&] { ElementSection(ui, Property_Type::모두, "검술숙련도"); });
    ui.Panel(theme::kWell, {.width = 180, .height = 66, .flow = Flow::Column, .along = Align::Center}, [&] {
      ui.Text("검술데미지", theme::kSmall);
      page.SwordSumBuff_Text = ui.Text("+ {0}%", theme::Colored(theme::kCentered, theme::kGreen));
    });
  });
  ui.Grid(kElements.size(), {}, [&] {
    for (size_t i = 0; i < kElements.size(); ++i) {
      ui.Row({.gap = 6, .along = Align::Center}, [&] {
        ui.Image(ElementPicture(kElements[i]), {.width = 30, .height = 30});
        page.levels[i] = ui.Text("레벨", theme::Colored(theme::kBody, ElementColor(kElements[i])));
      });
    }
  });
  Info_Tab* tabs = ui.Tabs<Info_Tab>(theme::kBlue, theme::kBright);
  const auto [시너지종류, 숙련도버프] = TabRow(ui, {"시너지종류", "숙련도버프"}, 46);
  tabs->Add(*시너지종류, ui.Free({.height = 0, .grow = 1}, [&] { SynergyList(ui, {.fill = true}); }));
  tabs->Add(*숙련도버프, &ui.Scroll({.height = 0, .grow = 1}, [&] { SynergySums(ui); })->object());
}

const PanelPage kProficiency({.name = "속성숙련도", .panel = "스킬", .place = 2, .label = "탭_숙련도"},
                             Screen<Info_Property>("스킬", FillPage));

// --- The popups ---

// A base technique, which a tap equips without a change of scenes.
struct Property_Abstract : Component {
  int swordsmanship = 0;
  Part<Button> SelectBtn;
  Part<TechniqueIcon> Img;
  Part<Object> Lock;

  void Created() override {
    const bool locked = IsLocked();
    Img->Set(swordsmanship);
    Img->검술이미지->look.grey = locked;
    Lock->Show(locked);
    SelectBtn->OnClick([this] { Select(); });
    WhileShown(Game().Of<PlayerInfo>().SelectSword, [this, locked](Swordsmanship equipped) {
      const bool own = std::to_underlying(equipped) == swordsmanship;
      SelectBtn->panel->look = own ? TintedCard(theme::kYellow) : locked ? theme::kLockedCard : theme::kCard;
    });
  }
  // The dot that led here is on the newest technique, which may lie below the edge.
  void Started() override {
    if (swordsmanship == LearnedTechniques() && NewTechniqueWaits()) object().GetAbove<Scroll>()->ScrollTo(object());
  }
  bool IsLocked() const { return swordsmanship > LearnedTechniques(); }
  void Select() {
    if (IsLocked()) return Publiclibrary::NoticePoPUP(SkillText("검술잠금", TechniqueInfo(swordsmanship).Level));
    if (!ChooseTechnique(swordsmanship)) return;
    Sparkle(Img->object());
    Publiclibrary::NoticePoPUP_Global(InfoType::변경);
  }
};

void TechniqueTile(Ui& ui, int technique) {
  ui.Part<Property_Abstract>({.height = 132}, [&](Property_Abstract& tile) {
    tile.swordsmanship = technique;
    const Box box{.flow = Flow::Column, .gap = 2, .padding = 6, .along = Align::Center, .fill = true};
    tile.SelectBtn = ui.Button({theme::kCard, theme::kSmall}, box, [&] {
      tile.Img = TechniqueFrame(ui, 64);
      ui.Text({}, theme::kSmall)->Set(TechniqueName(technique));
      tile.Lock =
          &ui.Image("🔒", {.width = 30, .height = 30, .anchor = {1, 0}, .offset = {-8, 8}, .apart = true})->object();
      if (technique == LearnedTechniques()) DotOf(ui, "검술장착");
    });
  });
}

struct SelectSword_Info : PopUp_abstract {
  Part<Text> SwordSumBuff_Text;

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().Info_Property_Get_Exp, [this](int64_t) { Shown(); });
  }
  void Shown() override { SwordSumBuff_Text->Fill(Swordsmanship_Get_Buff()); }
};

const Template kElementsPopup = Popup<SelectSword_Info>("검술속성", [](Ui& ui, SelectSword_Info& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "techniques/16", .color = theme::kViolet});
  ElementSection(ui, Property_Type::모두, "검술숙련도");
  popup.SwordSumBuff_Text = ui.Text("검술데미지", theme::kCentered);
  ui.Scroll({.height = 800, .gap = 10}, [&] {
    for (const Property_Type element : kElements) {
      ElementSection(ui, element, "속성숙련도");
      ui.Grid(3, {.gap = 8}, [&] {
        for (const int technique : TechniquesOf(element)) TechniqueTile(ui, technique);
      });
    }
    SynergySums(ui);
  });
  ui.Button("시너지효과보기")->OnClick([] { PopupManager::Open_PopUP("Propertysynergy_Info"); });
});

const Template kSynergiesPopup = Popup<PopUp_abstract>("Propertysynergy_Info", [](Ui& own, PopUp_abstract&) {
  Ui ui(own.Here(), "검술속성");
  Head(ui, {.title = "시너지제목", .about = "시너지설명", .picture = "🌀", .color = theme::kCyan});
  SynergyList(ui, {.height = 880});
});

}  // namespace
