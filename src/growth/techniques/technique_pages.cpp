#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "growth/passives/passive_points.h"
#include "growth/techniques/technique_actions.h"
#include "growth/techniques/technique_widgets.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/panel_page.h"
#include "shell/parts/cards.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

constexpr float kRowHeight = 148;

Color ColorOf(int technique) { return ElementColor(PlayerTechniques::Get_Property(BaseTechnique(technique))); }
// What all hits of a blow do together, in percent of the attack. The newest technique decides it, whichever he fights
// with.
std::string Blow(const BigInteger& percent, int hits) { return Publiclibrary::Change_Unit(percent * hits) + "%"; }

int Equipped() { return std::to_underlying(*Game().Of<PlayerInfo>().SelectSword); }

// The technique that he fights with.
struct EquippedTechnique : Component {
  Part<TechniqueIcon> 장착검술이미지;
  Part<Text> 장착검술이름;

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().SelectSword, [this](Swordsmanship) { Get_장착검술정보(); });
    WhileShown(Game().Of<PlayerInfo>().Info_Swordmanship_Update_Name,
               [this](const std::string&) { Get_장착검술정보(); });
  }
  void Get_장착검술정보() {
    // Counted through all techniques, as in the list of those to learn.
    const int step = PlayerTechniques::kSteps * Equipped() + HeroStats().sword_Effect_Step;
    장착검술이미지->Set(Equipped());
    장착검술이름->Fill(TechniqueName(Equipped()), std::max(step, 1));
  }
};

void EquippedLine(Ui& ui, const Ui::Fill& beside = nullptr) {
  ui.Part<EquippedTechnique>({.height = 56, .flow = Flow::Row, .gap = 10}, [&](EquippedTechnique& line) {
    line.장착검술이미지 = TechniqueFrame(ui, 54);
    line.장착검술이름 = ui.Text("현재검술", theme::kLevel, {.height = 56, .grow = 1});
    if (beside) beside();
  });
}

// A row of either list: a technique and what can be done with it.
struct TechniqueRow : Component {
  Part<Panel> card;
  Part<TechniqueIcon> 검술이미지;
  Part<Text> 검술이름, 검술레벨, 검술내용, 필요조건;
  Part<Button> button;
  Part<Object> 알림표시;

  void Setting(int technique, bool marked) {
    card->look = marked ? TintedCard(ColorOf(technique)) : theme::kCard;
    검술이미지->Set(technique);
    검술이름->Set(TechniqueName(technique));
    검술내용->Set(TechniqueDescription(technique));
  }
};

void FillRow(Ui& ui, TechniqueRow& row) {
  ui.Set({.flow = Flow::Row, .gap = 12, .padding = {12, 4}});
  row.card = &row.object().Add<Panel>(theme::kCard);
  ui.Column({.width = 80, .across = Across::Center}, [&] {
    row.검술이미지 = TechniqueFrame(ui, 80);
    row.검술레벨 = ui.Text({}, theme::kLevel);
  });
  ui.Column({.grow = 1}, [&] {
    row.검술이름 = OneLine(ui, theme::Sized(theme::kLevel, 24));
    row.검술내용 = ui.Text({}, theme::Sized(theme::kBody, theme::kSmallestText), {.height = 108});
  });
  ui.Column({.width = 136, .gap = 4}, [&] {
    // With a caption, since the technique's own step stands in the same row.
    ui.Column([&] {
      ui.Text("필요레벨", theme::Colored(theme::kSmall, theme::kSoft));
      row.필요조건 = ui.Text({}, theme::kSmall);
    });
    row.button = ui.Button(" ", theme::kGold, {.height = 52, .padding = {6, 4}});
    Ui on_button(row.button->object(), {});
    row.알림표시 = Dot(on_button);
  });
}

// --- Learning ---

// The ladder from the newest technique on.
struct Info_GetSword : Component {
  Part<List<TechniqueRow>> list;
  bool stale = false;  // a reward can bring thousands of levels at once

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().swordsmanship_Level, [this](int) { stale = true; });
    WhileShown(Game().Of<PlayerInfo>().Current_Swordsmanship, [this](Swordsmanship) { CreateSwordInfo_Item(); });
  }
  void LateFrame() override {
    if (std::exchange(stale, false)) list->Refill();
  }

  void CreateSwordInfo_Item() {
    const int first = std::max(LearnedTechniques(), 1);
    list->Show(kLastTechnique - first + 1,
               [this, first](TechniqueRow& row, size_t index) { Setting(row, first + static_cast<int>(index)); });
    list->SetOffset(0);
  }

  void Setting(TechniqueRow& row, int technique) {
    const bool learned = technique <= LearnedTechniques();
    const int needed = TechniqueInfo(technique).Level;
    row.Setting(technique, learned);
    const CalculateManager& stats = HeroStats();
    // A strong hero learns it at a later step at once.
    const PlayerInfo& player = Game().Of<PlayerInfo>();
    const int step = player.Sword_Data_Cal(static_cast<Swordsmanship>(technique), player.swordsmanship_Level);
    const Sword_Struct& info = TechniqueInfo(technique, step);
    const std::string now = Blow(stats.sword_Damage_Percent, stats.sword_Damage_Count);
    row.검술내용->Set(SkillText("검술피해", learned ? now : NowAndNext(now, Blow(info.Percent, info.Count))) + "\n" +
                      TechniqueDescription(technique));
    row.검술레벨->Set(SkillText("검술단계", PlayerTechniques::kSteps * technique + step));
    row.필요조건->Set(needed == kNeverLearned ? "-" : Format("Lv.{0}", needed));
    row.필요조건->SetColor(Game().Of<PlayerInfo>().swordsmanship_Level >= needed ? theme::kGreen : theme::kRed);
    row.button->SetInteractable(true);
    const bool too_early = technique > LearnedTechniques() + 1 && Game().Of<PlayerInfo>().swordsmanship_Level >= needed;
    row.button->SetLook(learned                        ? theme::kPlain
                        : CanLearnTechnique(technique) ? theme::kGold
                        : too_early                    ? theme::Sized(theme::kGrey, theme::kSmallestText)
                                                       : theme::kGrey);
    row.button->SetInteractable(technique == LearnedTechniques() + 1);
    row.button->SetText(SkillText(learned ? "검술습득" : too_early ? "차례대로" : "배우기"));
    row.button->OnClick([this, technique] { Learn(technique); });
    row.알림표시->Show(CanLearnTechnique(technique));
  }

  void Learn(int technique) {
    if (!LearnTechnique(technique)) return;
    SoundManager::Effect_Play(System_Type::레벨업);
    // The rows glide up from where they stood, so that the next one comes under the finger.
    list->object().position.y = technique > 1 ? kRowHeight / 3 : 0;
    Tween::MoveTo(list->object(), {}, 0.2f).RealTime().Play();
    if (TechniqueRow* learned = list->At(0)) {
      Burst(learned->검술이미지->object(), ColorOf(technique));
      Sparkle(learned->object());
    }
  }
};

void OpenManuals() {
  if (World::Get().SceneName() != "MainScene") return;
  PopupManager::Open_PopUP(Game().Of<PlayerInfo>().Awakening_Condtion() ? "비급각성" : "비급검술");
}

void FillLearning(Ui& ui, Info_GetSword& page) {
  ui.Set({.flow = Flow::Column, .gap = 10, .fill = true});
  EquippedLine(ui, [&] {
    Button* SelectSword_Open = ui.Button("속성", theme::kBlue, {.width = 140, .height = 52, .padding = {6, 4}});
    SelectSword_Open->OnClick([] { PopupManager::Open_PopUP("검술속성"); });
    Ui on_button(SelectSword_Open->object(), {});
    DotOf(on_button, "검술장착");
    Button* SpecialSword_Open = ui.Button("비급열기", theme::kBlue, {.width = 130, .height = 52, .padding = {6, 4}});
    SpecialSword_Open->OnClick(OpenManuals);
  });
  PassivePointsLine(ui);
  page.list = ui.List<TechniqueRow>(kRowHeight, {.grow = 1}, FillRow);
}

const PanelPage kLearning({.name = "검술배우기", .panel = "스킬", .place = 0, .label = "탭_배우기"},
                          Screen<Info_GetSword>("스킬", FillLearning));

const DotRule k스킬_검술배우기_알림(
    "검술배우기", [] { return CanLearnTechnique(LearnedTechniques() + 1); },
    [](RedDot& dot) {
      dot.Watch(Game().Of<PlayerInfo>().swordsmanship_Level);
      dot.Watch(Game().Of<PlayerInfo>().Current_Swordsmanship);
    });

// --- Equipping ---

// The base techniques that he has learned, an element at a time.
struct Info_SelectSword : Component {
  Part<Tabs> elements;
  std::vector<Object*> dots;
  Part<List<TechniqueRow>> list;
  Part<Text> empty;

  void Created() override {
    WhileShown(elements->Changed, [this](int) { 검술속성활성화체크(), list->SetOffset(0); });
    WhileShown(Game().Of<PlayerInfo>().SelectSword, [this](Swordsmanship) { 검술속성활성화체크(); });
    WhileShown(Game().Of<PlayerInfo>().Current_Swordsmanship, [this](Swordsmanship) { 검술속성활성화체크(); });
  }
  void Shown() override {
    const int technique = NewTechniqueWaits() ? LearnedTechniques() : Equipped();
    elements->Select(std::max(std::to_underlying(PlayerTechniques::Get_Property(technique)) - 1, 0));
    검술속성활성화체크();
    const std::vector<int> listed = Listed();
    list->ScrollToRow(std::ranges::find(listed, technique) - listed.begin());
  }

  std::vector<int> Listed() const {
    std::vector<int> listed = TechniquesOf(kElements.at(elements->Selected()));
    std::erase_if(listed, [](int technique) { return technique > LearnedTechniques(); });
    return listed;
  }

  void 검술속성활성화체크() {
    for (size_t i = 0; i < dots.size(); ++i) {
      dots[i]->Show(NewTechniqueWaits() && PlayerTechniques::Get_Property(LearnedTechniques()) == kElements[i]);
    }
    const std::vector<int> listed = Listed();
    empty->object().Show(listed.empty());
    list->Show(listed.size(), [listed](TechniqueRow& row, size_t index) { Setting(row, listed[index]); });
  }

  static void Setting(TechniqueRow& row, int technique) {
    const bool equipped = technique == Equipped();
    row.Setting(technique, equipped);
    row.검술레벨->object().Hide();
    row.필요조건->object().Parent()->Hide();
    row.button->SetInteractable(!equipped);
    row.button->SetText(SkillText(equipped ? "검술장착상태_0" : "검술장착상태_1"));
    row.button->OnClick([technique] { EquipTechnique(technique); });
    row.알림표시->Show(technique == LearnedTechniques() && !equipped);
  }
};

void FillEquipping(Ui& ui, Info_SelectSword& page) {
  ui.Set({.flow = Flow::Column, .gap = 8, .fill = true});
  EquippedLine(ui);
  ui.Text("장착설명", theme::kNote);
  page.elements = ui.Tabs(theme::kBlue, theme::kBright);
  std::vector<Button*> buttons;
  ui.Row({.gap = 8}, [&] {
    for (const Property_Type element : kElements) {
      buttons.push_back(ui.Button(ElementPicture(element), " ", theme::kBlue, {.width = 0, .height = 48, .grow = 1}));
      buttons.back()->SetText(GameManager::EnumToString(element));
      Ui on_button(buttons.back()->object(), {});
      page.dots.push_back(Dot(on_button));
    }
  });
  for (size_t i = 0; i < kElements.size(); ++i) {
    page.elements->Add(*buttons[i], ui.Column([&] { ElementSection(ui, kElements[i], "속성레벨"); }));
  }
  ui.Free({.height = 0, .grow = 1}, [&] {
    page.list = ui.List<TechniqueRow>(kRowHeight, {.fill = true}, FillRow);
    page.empty = ui.Text("배운검술없음", theme::Aligned(theme::kNote, Align::Center));
  });
}

const PanelPage kEquipping({.name = "검술장착", .panel = "스킬", .place = 1, .label = "탭_장착"},
                           Screen<Info_SelectSword>("스킬", FillEquipping));

const DotRule k스킬_검술장착_알림("검술장착", NewTechniqueWaits, [](RedDot& dot) {
  dot.Watch(Game().Of<PlayerInfo>().SelectSword);
  dot.Watch(Game().Of<PlayerInfo>().Current_Swordsmanship);
});

}  // namespace
