#include "engine/drawing/fonts.h"
#include "game_test.h"

// Opens every popup, panel and scene in both languages, as a new and as the late player finds it, and looks for what
// can't be right: errors, missing texts and letters, texts that are squeezed, cut off or outside the screen.
//
// Only those whose names contain one of some words:  TEMPLATES=광산,Mine ./test --quick -R '*TemplatesTest*'
namespace {

using namespace engine;

class TemplatesTest : public GameTest, public testing::WithParamInterface<std::string> {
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
      for (Text* text : world.FindAll<Text>()) Look(*text);
    }
  }
}

std::vector<std::string> Names() {
  const char* chosen = std::getenv("TEMPLATES");
  if (!chosen || !*chosen) return Stand::ScreenNames();
  std::set<std::string> names;
  std::istringstream words(chosen);
  for (std::string word; std::getline(words, word, ',');) {
    std::vector<std::string> found = Stand::ScreenNames();
    std::erase_if(found, [&](const std::string& name) { return !name.contains(word); });
    if (found.empty()) found = {word};  // whose test fails, so that a slip doesn't pass for a success
    names.insert(found.begin(), found.end());
  }
  return {names.begin(), names.end()};
}

INSTANTIATE_TEST_SUITE_P(All, TemplatesTest, testing::ValuesIn(Names()));

}  // namespace
