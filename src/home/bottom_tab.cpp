#include "home/bottom_tab.h"

#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "home/menus.h"
#include "shell/menu_icon.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr struct {
  const char *panel, *picture, *name;
  bool everywhere;  // else only in the main scene
} kTabs[]{{"캐릭터_0723", "🧝", "캐릭터", true},
          {"능력치상점", "💪", "능력치", true},
          {"장비", "🗡️", "장비", false},
          {"스킬", "🔥", "스킬", false}};

constexpr ButtonLook kClosed{{.top = {0, 0, 0, 0}, .bottom = {0, 0, 0, 0}, .radius = 14}, theme::kSmall};
constexpr ButtonLook kOpen{theme::kBrightPanel, theme::kSmall};
constexpr ButtonLook kHandle{theme::kSheet, theme::kSmall};

}  // namespace

bool Info_BottomTab::Has(std::string_view panel) {
  return std::ranges::any_of(kTabs, [panel](const auto& tab) { return tab.panel == panel; });
}

Info_BottomTab* Info_BottomTab::Make(Ui& ui) {
  Info_BottomTab& bar = ui.Here().Add<Info_BottomTab>();
  const Panel* sheet = ui.Panel(theme::kSheet, kPanelBox, [&] {
    // It keeps clear of the icons at the screen's side.
    ui.Button("▼", kHandle, {.width = 64, .height = 40, .anchor = {1, 0}, .offset = {-kIconWidth, -58}})
        ->OnClick([&bar] { bar.이전탭닫기(); });
  });
  bar.Root = &sheet->object();
  bar.Root->name = "BottomPanel";
  bar.Root->Hide();
  constexpr PanelLook kBar{
      .top = Color::Hex(0x1b1f3d), .bottom = Color::Hex(0x0f1126), .border = Color::Hex(0x39427a), .border_width = 2};
  const Box box{
      .width = kScreen.x, .height = kHeight, .flow = Flow::Row, .gap = 4, .padding = {6, 4, 6, 8}, .anchor = {0, 1}};
  ui.Panel(kBar, box, [&] {
    ui.Here().Add<MainTabs>();
    for (int i = 0; i < static_cast<int>(std::size(kTabs)); ++i) {
      Button* button = ui.Button(kClosed, {.height = kHeight - 12, .grow = 1}, [&] {
        PictureWithName(ui, kTabs[i].picture, kTabs[i].name);
        DotOf(ui, kTabs[i].panel);
      });
      button->OnClick([&bar, i] { bar.OpenPanel(i); });
      if (!kTabs[i].everywhere) button->object().Add<ShutInRuns>();
      bar.tabs_[i] = {button};
    }
    MenuIcons(ui, Side::Bottom);
  });
  return &bar;
}

void Info_BottomTab::Created() {
  // A mode has no room for some panels. What he had open there is open again after it, unless he has chosen another.
  WhileAlive(World::Get().SceneLoaded, [this](const std::string& scene) {
    if (scene == "MainScene") {
      if (closed_by_mode_ != kNone) OpenPanel(closed_by_mode_);
    } else if (IsOpen() && !kTabs[BeforeIndex].everywhere) {
      이전탭닫기();
      closed_by_mode_ = BeforeIndex;
    }
  });
}

void Info_BottomTab::Started() {
  for (const auto& [i, tab] : tabs_) {
    if (std::string_view(kTabs[i].panel) == "능력치상점" && BeforeIndex == kNone) return OpenPanel(i);
  }
}

void Info_BottomTab::OpenPanel(int index) {
  Tab& opened = tabs_.at(index);
  const bool open = !opened.panel || !opened.panel->IsOn();
  if (open && !kTabs[index].everywhere && World::Get().SceneName() != "MainScene") {
    return Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::CameraUI}("하단탭_제한알림"));
  }
  closed_by_mode_ = kNone;
  for (auto& [i, tab] : tabs_) {
    if (tab.panel) tab.panel->Hide();
    tab.button->SetLook(i == index && open ? kOpen : kClosed);
  }
  opened.button->object().GetAbove<MainTabs>()->open = open ? opened.button : nullptr;
  Root->Show(open);
  if (!open) return;
  if (opened.panel) {
    opened.panel->Show();
  } else {
    opened.panel = &Template::Of(kTabs[index].panel).Make(*Root);
    opened.panel->GetLayout().box.fill = true;
    opened.panel->LayoutChanged();
  }
  BeforeIndex = index;
  Root->position = {0, 50};
  Tween::MoveTo(*Root, {0, 0}, 0.15f).RealTime().Play();
}

void Info_BottomTab::이전탭닫기() {
  if (BeforeIndex != kNone && tabs_.at(BeforeIndex).panel->IsOn()) OpenPanel(BeforeIndex);
}
