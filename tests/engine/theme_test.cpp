#include <gtest/gtest.h>

#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "legibility.h"

namespace engine {
namespace {

using namespace theme;

float OnPanel(const Color& color, const PanelLook& panel) {
  return std::min(Contrast(color, panel.top), Contrast(color, panel.bottom));
}

TEST(ThemeTest, EveryTextColourCanBeReadOnItsGrounds) {
  std::vector colors{kWhite, kSoft, kYellow, kRed, kGreen, kCyan, kOrange, kViolet};
  for (const std::string name : {"red", "green", "blue", "purple", "magenta", "brown", "grey", "orange"}) {
    colors.push_back(LayOutText("<color=" + name + ">a", kBody)->glyphs.at(0).color);
  }
  const std::array dark{kSheet, kCard, kLockedCard, kWell, kHeader, kRibbon, kBluePanel, kGreyPanel};
  for (size_t color = 0; color < colors.size(); ++color) {
    for (size_t panel = 0; panel < dark.size(); ++panel) {
      EXPECT_GE(OnPanel(colors[color], dark[panel]), kLeastContrast) << "colour " << color << ", panel " << panel;
    }
  }
  int button = 0;
  for (const ButtonLook& look : {kGold, kBlue, kBright, kDanger, kGrey, kTooDear, ButtonLook{kFrame, kBody}}) {
    EXPECT_GE(OnPanel(look.text.color, look.panel), kLeastContrast) << "button " << button;
    ++button;
  }
}

// The sweep is only worth what it notices.
TEST(ThemeTest, IllegibleTextsAreFound) {
  const std::pair<std::string, void (*)(Ui&)> cases[]{
      {"", [](Ui& ui) { ui.Text("1"); }},
      {"too small", [](Ui& ui) { ui.Text("1", Sized(kBody, 20)); }},
      {"too little room", [](Ui& ui) { ui.Text("1 2 3 4 5 6", kBody, {.width = 60, .height = 30}); }},
      {"too faint", [](Ui& ui) { ui.Text()->Set("<color=#FF0000>1"); }},
      {"beyond its panel", [](Ui& ui) { ui.Text("1\n2\n3\n4"); }},
      {"lies on", [](Ui& ui) { ui.Text("1"), ui.Text("2"); }},
      {"isn't filled", [](Ui& ui) { ui.Text("{0}"); }},
      {"Korean", [](Ui& ui) { ui.Text()->Set("검"); }},
      {"",
       [](Ui& ui) {  // a long name is cut, not shrunk
         Text* name = ui.Text({}, kBody, {.width = 100, .height = 30});
         name->plain = true;
         name->wrap = false;
         name->Set("아주아주긴이름의용사");
       }}};
  const Texts::Language language = Texts::Get().Selected();
  Texts::Get().Select(Texts::Language::English);
  for (const auto& [fault, fill] : cases) {
    Clock clock;
    World world(clock);
    world.Scene().NewChild("canvas", [&](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      Ui ui(canvas, "");
      ui.Panel(kCard, {.width = 200, .height = 80}, [&] { fill(ui); });
    });
    const std::vector<std::string> found = IllegibleTexts();
    EXPECT_EQ(found.size(), fault.empty() ? 0 : 1) << fault;
    for (const std::string& line : found) EXPECT_TRUE(line.contains(fault)) << line;
  }
  Texts::Get().Select(language);
}

}  // namespace
}  // namespace engine
