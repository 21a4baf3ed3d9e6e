#include "game_test.h"
#include "legibility.h"
#include "server/charts/chart.h"
#include "shell/local_data.h"

// Opens every popup, panel and scene in both languages, as a new player finds it, and looks for what can't be right:
// errors, missing texts, and texts that can't be read (legibility.h).
namespace {

using namespace engine;

class TemplatesTest : public GameTest, public testing::WithParamInterface<std::tuple<std::string, Texts::Language>> {
 protected:
  void Look() {
    for (const std::string& fault : IllegibleTexts()) {
      if (told_.insert(fault).second) ADD_FAILURE() << std::get<0>(GetParam()) << ": " << fault;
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
  const auto& [name, language] = GetParam();
  const Template& made = Template::Of(name);
  Texts::Get().Select(language);
  game.localData->Is_OldLogin = true;  // the title selects the language by this
  game.localData->SelectLanguage = static_cast<int>(language);
  LoadNewPlayer();
  data.Is_Complete = true;
  if (made.GetKind() == Template::Kind::Scene && name != "LoadingScene") {
    game.InStartFadeAnim(name);  // which brings the main interface
    while (game.IsChangingScene()) Frames(1);
  } else if (made.GetKind() == Template::Kind::Scene) {
    world.LoadScene(name);
  } else if (made.GetKind() == Template::Kind::Popup) {
    made.FillExample(PopupManager::Open_PopUP_WithObj(name));
  } else {
    world.Scene().NewChild("", [&](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      made.Make(canvas);
    });
    made.FillExample(*world.Scene().Children().back()->Children().back());
  }
  Wait(1.5);
  LookAtAll();
}

std::vector<std::string> Names() {
  std::vector<std::string> names;
  for (const auto& [name, made] : Template::All()) {
    if (made->GetKind() != Template::Kind::Thing) names.push_back(name);
  }
  return names;
}

INSTANTIATE_TEST_SUITE_P(All, TemplatesTest,
                         testing::Combine(testing::ValuesIn(Names()),
                                          testing::Values(Texts::Language::Korean, Texts::Language::English)),
                         [](const auto& info) {
                           const bool korean = std::get<1>(info.param) == Texts::Language::Korean;
                           return std::to_string(info.index / 2) + (korean ? "_Korean" : "_English");
                         });

}  // namespace
