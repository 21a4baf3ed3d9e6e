#include "engine/drawing/fonts.h"
#include "game_test.h"
#include "server/charts/chart.h"
#include "shell/local_data.h"

// Opens every popup, panel and scene in both languages, as a new player finds it, and looks for what can't be right:
// errors, missing texts and letters, texts that are squeezed, cut off or outside the screen.
namespace {

using namespace engine;

class TemplatesTest : public GameTest, public testing::WithParamInterface<std::tuple<std::string, Texts::Language>> {
 protected:
  void Look(Text& text) {
    const std::string& shown = text.Get();
    if (shown.empty() || text.object().alpha == 0) return;
    const auto layout = LayOutText(shown, text.Look());
    for (const TextLayout::Glyph& glyph : layout->glyphs) {
      if (glyph.character > ' ')
        EXPECT_TRUE(Fonts::Get().HasLetter(glyph.character)) << "no font has a letter of " << shown;
    }
    if (text.object().IsWorld() || text.object().GetAbove<Scroll>()) return;
    const Rect& rect = text.object().GetRect();
    EXPECT_GE(text.Fit(), 0.6f) << "too little room for " << shown;
    const Vec2 middle = ScreenPlace(text.object(), world.camera);
    const float half = std::min(rect.width, layout->size.x) / 2;
    const bool outside =
        middle.x - half < -2 || middle.x + half > kScreen.x + 2 || middle.y < 0 || middle.y > kScreen.y;
    EXPECT_FALSE(outside) << shown << " lies outside the screen";
  }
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
  for (Text* text : world.FindAll<Text>()) Look(*text);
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
