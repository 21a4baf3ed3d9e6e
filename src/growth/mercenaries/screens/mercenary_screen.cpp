#include "growth/mercenaries/screens/mercenary_screen.h"

#include "shell/parts/lines.h"
#include "shell/tabs.h"

using namespace engine;

Tabs* TabPages(Ui& ui, float height, const std::vector<TabPage>& pages) {
  Tabs* tabs = ui.Tabs<Info_Tab>();
  std::vector<Button*> buttons;
  ui.Row({.gap = 8}, [&] {
    for (const TabPage& page : pages) buttons.push_back(ui.Button(page.label, theme::kBlue, {.height = 56, .grow = 1}));
  });
  ui.Free({.height = height}, [&] {
    for (size_t i = 0; i < pages.size(); ++i)
      tabs->Add(*buttons[i], ui.Column({.gap = 10, .fill = true}, pages[i].fill));
  });
  return tabs;
}

Text* CountPill(Ui& ui, Picture picture) {
  Text* count = nullptr;
  ui.Panel(theme::kWell, {.height = 44, .flow = Flow::Row, .gap = 4, .padding = {4, 3, 8, 3}}, [&] {
    ui.Image(picture, {.width = 34, .height = 34});
    count = OneLine(ui, theme::kBody, {.grow = 1});
  });
  return count;
}

std::string LevelText(SoldierType soldier) {
  return IsAtTop(soldier) ? "+MAX" : Format("+{0}", Get_용병강화레벨(soldier));
}

std::string SkillText(SoldierType soldier) {
  return SoldierText(Format("스킬_{0}", IndexOf(soldier)), Publiclibrary::Change_Unit(Get_용병스킬피해량(soldier)));
}

void HelpButton(Ui& ui, std::string popup) {
  Box place = kInfoInHead;
  place.offset = {-94, 30};  // these popups have a narrower edge
  ui.Button(theme::kBlue, place, [&] { ui.Text("?", theme::kTitle, {.fill = true}); })->OnClick([popup] {
    PopupManager::Open_PopUP(popup);
  });
}
