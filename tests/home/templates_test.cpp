#include "engine/widgets/by_hand.h"
#include "events/minigames/attractions.h"
#include "explorer.h"
#include "game_test.h"
#include "goods/confirm_box.h"
#include "goods/goods_kinds.h"
#include "legibility.h"
#include "prices.h"
#include "shell/menu_icon.h"
#include "shell/on_top.h"
#include "shell/parts/reveal.h"
#include "shell/popup.h"
#include "stand/chosen_screens.h"

// Opens every popup, panel and scene in both languages, as a new and as the late player finds it, and looks for what
// can't be right: errors, missing texts, and texts that can't be read (legibility.h).
//
// Only those whose names contain one of some words:  TEMPLATES=광산,Mine ./test -R '*TemplatesTest*'
namespace {

using namespace engine;

class TemplatesTest : public GameTest, public testing::WithParamInterface<std::string> {
 protected:
  void Look() {
    for (const std::string& fault : IllegibleTexts()) {
      if (told_.insert(fault).second) ADD_FAILURE() << GetParam() << ": " << fault;
    }
  }

  // Also at every page that a tab leads to.
  void AtAllPages(const std::function<void()>& act) {
    act();
    const std::vector<Tabs*> found = world.FindAll<Tabs>();
    for (const Ref<Tabs>& tabs : std::vector<Ref<Tabs>>(found.begin(), found.end())) {
      for (size_t i = 0; tabs && i < tabs->Count(); ++i) {
        tabs->At(i).Click();
        Frames(2);
        act();
      }
    }
  }

 private:
  std::set<std::string> told_;
};

TEST_P(TemplatesTest, Opens) {
  const Template& made = Template::Of(GetParam());
  for (const PlayerKind player : {PlayerKind::New, PlayerKind::Late}) {
    if (player == PlayerKind::Late) SwitchPlayer("Veteran");
    for (const Texts::Language language : {Texts::Language::Korean, Texts::Language::English}) {
      SCOPED_TRACE(made.Name() + ", " + EnumName(player) + ", " + EnumName(language));
      if (IsConnected()) Kill();
      Texts::Get().Select(language);
      SignIn(player);
      OpenTemplate(made);
      Wait(1.5);
      AtAllPages([this] { Look(); });
    }
  }
}

// The late player can pay for most of it.
TEST_P(TemplatesTest, TakesAtMostWhatItsButtonsSay) {
  const Template& made = Template::Of(GetParam());
  if (made.GetKind() == Template::Kind::Scene) return;
  SignIn(PlayerKind::Late);
  PressAllPrices(*this, made);
}

// Who has typed or confirmed something may press Return once more. Whatever costs, begins or answers takes a tap.
TEST_P(TemplatesTest, SpendsNothingByReturn) {
  SignIn(PlayerKind::Late);
  for (const GoodsKind& kind : GoodsKind::All()) kind.Credit(1'000'000);
  OpenTemplate(Template::Of(GetParam()));
  AtAllPages([this] {
    for (Input* field : world.FindAll<Input>()) field->Set("7");
    for (int press = 0; press < 3; ++press) {
      Wait(0.5);
      const std::set<std::string> before = WhatHeHas(*this);
      const bool asked = TopPopup() == ConfirmBox::kPopup;
      world.touch.Confirmed();
      const std::set<std::string> now = WhatHeHas(*this);
      std::vector<std::string> changed;
      std::ranges::set_difference(now, before, std::back_inserter(changed));
      EXPECT_EQ(changed, std::vector<std::string>()) << GetParam();
      EXPECT_TRUE(!asked || TopPopup() == ConfirmBox::kPopup) << "it is no answer";
    }
  });
}

const std::set<std::string> kMustBeAnswered{"Error", "업데이트체크", "절전모드"};

// Escape closes the popup, and each panel that it shows over itself, and doesn't ask whether to quit the game.
TEST_P(TemplatesTest, HasAWayOut) {
  const Template& made = Template::Of(GetParam());
  if (made.GetKind() != Template::Kind::Popup || kMustBeAnswered.contains(GetParam())) return;
  SignIn(PlayerKind::Late);
  PopupManager::AllClose_PopUp();
  OpenTemplate(made);
  Wait(1);
  for (int tenths = 0; !FindWayOut() && tenths < 40; ++tenths) {  // some are celebrating
    world.touch.back_held = !world.touch.back_held;
    Wait(0.1);
    ASSERT_NE(TopPopup(), "게임종료") << "over " << GetParam();
  }
  world.touch.back_held = false;
  EXPECT_TRUE(FindWayOut()) << GetParam();
  Object* popup = PopupManager::Top();
  ASSERT_TRUE(popup);
  for (Reveal* reveal : popup->GetAllBelow<Reveal>()) reveal->Skip();
  Frames(2);
  EXPECT_TRUE(FindWayOut()) << GetParam() << ", when all is revealed";

  std::vector<Ref<Object>> windows;  // an answer may take others with it
  for (const Panel* panel : popup->GetAllBelow<Panel>(true)) {
    if (panel->look == theme::kSheet && &panel->object() != popup) windows.emplace_back(&panel->object());
  }
  for (const Ref<Object>& window : windows) {
    if (!window || window->IsVisible() || !window->Parent()->IsVisible()) continue;
    const Text* text = window->GetBelow<Text>(true);
    const std::string title = text ? text->Get() : window->name;
    Popup_On(*window);
    Frames(2);
    Button* out = FindWayOut();
    if (out) out->Click();
    Frames(1);
    EXPECT_TRUE(out && (!window || !window->IsVisible())) << GetParam() << ": " << title;
    if (PopupManager::Top() != popup) break;
    if (window) Popup_Off(*window);
  }
}

// However he leaves a popup, by a double click or to a main tab that he sees beside it, it does nothing else.
TEST_P(TemplatesTest, IsLeftByADoubleClickAndByEveryMainTab) {
  const Template& made = Template::Of(GetParam());
  if (made.GetKind() != Template::Kind::Popup || kMustBeAnswered.contains(GetParam())) return;
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  const bool at_the_fair = Texts::Get().Has(kMinigameTexts, GetParam() + "_소개");  // where each × leads back
  const auto open = [&] {
    const ByHand hand;
    PopupManager::AllClose_PopUp();
    at_the_fair ? OpenFromMinigameHub(GetParam()) : OpenTemplate(made);
    Wait(1);
    for (int tenths = 0; !FindWayOut() && tenths < 40; ++tenths) Wait(0.1);
  };
  open();
  TapTwice(*this, *FindWayOut());

  const MainTabs* bar = world.Find<MainTabs>();
  for (Button* tab : bar->object().GetAllBelow<Button>()) {
    open();
    const Vec2 place = ScreenPlace(tab->object(), world.camera);
    const Ref<Object> popup = PopupManager::Top();
    const TouchTarget* beside = TargetAt(place);
    if (!beside || !beside->Get<WayOut>() || dynamic_cast<const Button*>(beside)) continue;  // it can't be seen
    const std::vector<BigInteger> before = AllHeld();
    world.touch.Press(place);
    world.touch.Release(place);
    Frames(3);
    EXPECT_TRUE(std::ranges::equal(before, AllHeld(), std::less_equal())) << "it has cost him something";
    const Common_Icon* icon = tab->object().GetAbove<Common_Icon>();
    const std::string name = icon ? icon->팝업이름 : tab->object().GetBelow<Text>()->Get();
    if (game.IsChangingScene()) return;  // the end of a run, which leads to the main scene
    if (popup) continue;                 // it asks first
    EXPECT_EQ(TopPopup(), icon && name != GetParam() ? name : "") << name;
    EXPECT_TRUE(icon || bar->open == tab) << name;
  }
}

INSTANTIATE_TEST_SUITE_P(All, TemplatesTest, testing::ValuesIn(ChosenScreenNames()));

}  // namespace
