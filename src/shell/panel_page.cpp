#include "shell/panel_page.h"

#include "engine/base/log.h"
#include "engine/objects/repeat.h"
#include "shell/red_dot.h"
#include "shell/tabs.h"

using namespace engine;

namespace {

constexpr double kLocksEvery = 0.25;  // seconds

using Pages = std::map<int, PanelPage::Tab>;  // by their places

// The tab bar of a bottom panel.
struct PageTabs : InfoTab_Condition {
  struct Page {
    PanelPage::Tab tab;
    Object* holder;
  };
  std::vector<Page> pages;

  bool 단계별조건가져오기(int tab) override { return !pages.at(tab).tab.open || pages[tab].tab.open(); }
  void 잠금개방알림(int tab) override {
    if (pages.at(tab).tab.locked) pages[tab].tab.locked();
  }

  void MakePage(int tab) {
    const Page& page = pages.at(tab);
    if (!page.holder->Children().empty()) return;
    Object& made = Template::Of(page.tab.name).Make(*page.holder);
    made.GetLayout().box.fill = true;
    made.LayoutChanged();
  }

  void Created() override {
    InfoTab_Condition::Created();
    WhileAlive(Changed, [this](int tab) { MakePage(tab); });
  }
  void Shown() override {
    Select(0);
    Start(NowAndEvery(kLocksEvery, [this] { Lock_Check(); }));
  }
};

void BuildPanel(Object& object, const std::string& name, const Pages& pages) {
  object.SetSpace(Space::Screen);
  Ui ui(object, name);
  ui.Set({.flow = Flow::Column, .gap = 10, .fill = true});
  PageTabs& tabs = *ui.Tabs<PageTabs>();
  std::vector<Button*> buttons;
  ui.Row({.gap = 8}, [&] {
    for (const PanelPage::Tab& tab : pages | std::views::values) {
      buttons.push_back(ui.Button(tab.label, theme::kBlue, {.width = 0, .height = 52, .grow = 1, .padding = {6, 4}}));
      Ui on_button(buttons.back()->object(), name);
      DotOf(on_button, tab.name, tab.open);
    }
  });
  for (const PanelPage::Tab& tab : pages | std::views::values) {
    Object* holder = ui.Free({.height = 0, .grow = 1}, nullptr);
    tabs.Add(*buttons[tabs.Count()], holder);
    tabs.pages.push_back({tab, holder});
  }
  tabs.MakePage(0);
}

struct BottomPanel {
  explicit BottomPanel(const std::string& name)
      : made(Template::Kind::Panel, name, [this, name](Object& object) { BuildPanel(object, name, pages); }) {}
  Pages pages;
  Template made;
};

}  // namespace

PanelPage::PanelPage(const Tab& tab, Build build, std::function<void(Object&)> example)
    : Template(Kind::Panel, tab.name, std::move(build), std::move(example)) {
  static std::map<std::string, BottomPanel> panels;
  Pages& pages = panels.try_emplace(tab.panel, tab.panel).first->second.pages;
  if (!pages.emplace(tab.place, tab).second) LogError(std::string(tab.name) + " wants the place of another page");
  DotRule::LeadsTo(tab.panel, tab.name, tab.open);
}
