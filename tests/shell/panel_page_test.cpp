#include "shell/panel_page.h"

#include "game_test.h"
#include "shell/red_dot.h"
#include "shell/tabs.h"

namespace {

using namespace engine;

bool last_open, last_waits;
int told;

void EmptyPage(Object& page) { page.SetSpace(Space::Screen); }

// A panel with two pages, of which the last one has a lock and a dot.
const PanelPage kLast({.name = "last page",
                       .panel = "a panel",
                       .place = 4,
                       .label = "+4",
                       .open = [] { return last_open; },
                       .locked = [] { ++told; }},
                      EmptyPage);
const PanelPage kFirst({.name = "first page", .panel = "a panel", .place = 1, .label = "+1"}, EmptyPage);
const DotRule kDot("last page", [] { return last_waits; });

class PanelPageTest : public GameTest {
 protected:
  PanelPageTest() {
    last_open = last_waits = false;
    told = 0;
    panel = &ShowPanel("a panel");
    Frames(1);
  }

  Object* panel;
};

TEST_F(PanelPageTest, PagesStandByTheirPlacesAndALockedOneTellsWhy) {
  EXPECT_EQ(panel->GetBelow<Tabs>()->Count(), 2u);
  EXPECT_TRUE(world.FindName("first page"));
  Tap(*panel, "+4");
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(world.FindName("last page"));

  last_open = true;
  Tap(*panel, "+4");
  Object* const page = world.FindName("last page");
  ASSERT_TRUE(page);
  EXPECT_FALSE(world.FindName("first page"));
  EXPECT_GT(page->GetRect().height, kScreen.y - 100) << "it fills what the tabs leave";

  panel->Hide();
  panel->Show();
  EXPECT_TRUE(world.FindName("first page"));
  Tap(*panel, "+4");
  EXPECT_EQ(page->Parent()->Children().size(), 1u) << "it is made once";
}

TEST_F(PanelPageTest, ThePanelCarriesTheDotOfAnOpenPage) {
  Object* of_panel = nullptr;
  Show([&](Ui& ui) { of_panel = DotOf(ui, "a panel"); });
  const std::vector<RedDot*> of_tabs = panel->GetAllBelow<RedDot>();
  for (const auto& [open, waits] : {std::pair{false, true}, {true, true}, {true, false}}) {
    last_open = open;
    last_waits = waits;
    Wait(1.1);
    EXPECT_FALSE(of_tabs.at(0)->dot->IsOn());
    EXPECT_EQ(of_tabs.at(1)->dot->IsOn(), open && waits);
    EXPECT_EQ(of_panel->IsOn(), open && waits);
  }
}

}  // namespace
