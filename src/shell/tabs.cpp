#include "shell/tabs.h"

using namespace engine;

void InfoTab_Condition::Created() {
  for (size_t i = 0; i < Count(); ++i) {
    Ui ui(At(i).object(), {});
    자물쇠이미지들.push_back(
        &ui.Image("🔒", {.width = 26, .height = 26, .anchor = {1, 0}, .offset = {2, -4}, .apart = true})->object());
  }
  may_select = [this](int tab) {
    if (단계별조건가져오기(tab)) return true;
    잠금개방알림(tab);
    return false;
  };
  Tabs::Created();
}

void InfoTab_Condition::Lock_Check() {
  for (size_t i = 0; i < 자물쇠이미지들.size(); ++i) 자물쇠이미지들[i]->Show(!단계별조건가져오기(static_cast<int>(i)));
}

Info_Counting* Amounts(Ui& ui, std::vector<int> amounts, const Box& box) {
  Info_Counting* counting = nullptr;
  ui.Row(box, [&] {
    counting = ui.Tabs<Info_Counting>();
    for (const int amount : amounts) {
      Button* button = ui.Button("", theme::kBlue, {.height = 48, .grow = 1, .padding = {10, 4}});
      // Without units: a new player doesn't know yet that "1A" is ten thousand.
      button->SetText(Format("+{0}", amount));
      counting->Add(*button);
    }
    counting->amounts = std::move(amounts);
  });
  return counting;
}
