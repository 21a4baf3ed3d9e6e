#pragma once
#include "engine/widgets/ui.h"

// Tab bars: `screen.tabs = ui.Tabs<Info_Tab>()`, then `screen.tabs->Add(button, page)` for each tab. One that keeps its
// place while it is hidden is a plain `ui.Tabs()`.

// The usual row of buttons for a tab bar: `const auto [stones, bench] = TabRow(ui, {"스톤", "연마"}, 58)`.
template <size_t kCount>
std::array<engine::Button*, kCount> TabRow(engine::Ui& ui, const char* const (&keys)[kCount], float height) {
  std::array<engine::Button*, kCount> buttons{};
  ui.Row({.gap = 8}, [&] {
    for (size_t i = 0; i < kCount; ++i)
      buttons[i] = ui.Button(keys[i], engine::theme::kBlue, {.height = height, .grow = 1});
  });
  return buttons;
}

// Opens on its first tab each time it is shown.
class Info_Tab : public engine::Tabs {
 public:
  void Hidden() override { Select(0); }
};

// A tab bar whose tabs open by conditions. A locked one shows a lock, and tells why it stays shut.
class InfoTab_Condition : public engine::Tabs {
 public:
  virtual bool 단계별조건가져오기(int tab) = 0;  // whether it is open
  virtual void 잠금개방알림(int tab) = 0;

  void Lock_Check();

  void Created() override;
  void Shown() override { Lock_Check(); }

 private:
  std::vector<engine::Object*> 자물쇠이미지들;
};

// Chooses one of several amounts, such as how many levels a tap buys.
class Info_Counting : public engine::Tabs {
 public:
  int Get_ChangeNum() const { return amounts.at(Selected()); }
  std::vector<int> amounts;
};
// A row with a button for each amount ("+10").
Info_Counting* Amounts(engine::Ui& ui, std::vector<int> amounts, const engine::Box& box = {.gap = 8});
