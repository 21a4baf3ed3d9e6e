#include "game_test.h"
#include "legibility.h"
#include "prices.h"
#include "stand/chosen_screens.h"

// Opens every popup, panel and scene in both languages, as a new and as the late player finds it, and looks for what
// can't be right: errors, missing texts, and texts that can't be read (legibility.h).
//
// Only those whose names contain one of some words:  TEMPLATES=광산,Mine ./test --quick -R '*TemplatesTest*'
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
  void LookAtAll() {
    Look();
    const std::vector<Tabs*> found = world.FindAll<Tabs>();
    for (const Ref<Tabs>& tabs : std::vector<Ref<Tabs>>(found.begin(), found.end())) {
      for (size_t i = 0; tabs && i < tabs->Count(); ++i) {
        tabs->At(i).Click();
        Frames(2);
        Look();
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
      if (data.IsConnected()) Kill();
      Texts::Get().Select(language);
      SignIn(player);
      OpenTemplate(made);
      Wait(1.5);
      LookAtAll();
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

INSTANTIATE_TEST_SUITE_P(All, TemplatesTest, testing::ValuesIn(ChosenScreenNames()));

}  // namespace
