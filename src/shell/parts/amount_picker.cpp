#include "shell/parts/amount_picker.h"

#include "engine/base/numbers.h"

using namespace engine;

void AmountPicker::Created() {
  slider->OnChange([this](float value) {
    // A float holds great amounts only roughly: its end means the most, and it never corrects what code has set.
    if (!moves_slider_) Set(value >= slider->Max() ? most_ : Truncate<int>(value));
  });
  BindStep(*MinusBtn, -1);
  BindStep(*PlusBtn, 1);
}

void AmountPicker::BindStep(Button& button, int step) {
  button.OnClick([this, step] { Set(AddClamped(amount_, step)); });
  button.ClickWhileHeld(0);
}

void AmountPicker::SetRange(int least, int most) {
  least_ = std::min(least, most);
  most_ = most;
  Set(amount_);
}

void AmountPicker::Set(int amount) {
  amount_ = std::clamp(amount, least_, most_);
  moves_slider_ = true;
  slider->SetLimits(static_cast<float>(least_), static_cast<float>(most_));
  slider->Set(static_cast<float>(amount_));
  moves_slider_ = false;
  현재카운트->Set(Format("{0:N0}", amount_));
  MinusBtn->object().alpha = amount_ > least_ ? 1 : 0.5f;
  PlusBtn->object().alpha = amount_ < most_ ? 1 : 0.5f;
  if (on_change) on_change(amount_);
}

AmountPicker* AmountSlider(Ui& ui, const Box& box) {
  constexpr ButtonLook kStep{theme::kBrightPanel, theme::kTitle};
  Box column = box;
  column.flow = Flow::Column;
  return ui.Part<AmountPicker>(column, [&](AmountPicker& picker) {
    picker.현재카운트 = ui.Text({}, theme::kTitle);
    picker.현재카운트->SetColor(theme::kYellow);
    ui.Row({.gap = 16}, [&] {
      picker.MinusBtn = ui.Button("-", kStep, {.width = 68, .height = 60});
      picker.slider = ui.Slider({.height = 44, .grow = 1});
      picker.PlusBtn = ui.Button("+", kStep, {.width = 68, .height = 60});
    });
    picker.slider->SetWhole(true);
    picker.Set(1);
  });
}

void CountingPurchase_Info::Created() {
  picker->on_change = [this](int count) { GetInfo(count); };
  교환하기->OnClick([this] { ChangeBtn(); });
}

void CountingPurchase_Info::Max_Count(int count) {
  picker->SetRange(1, std::max(count, 0));
  picker->Set(1);
}

void PickAndConfirm(Ui& ui, CountingPurchase_Info& popup, std::string_view confirm) {
  popup.picker = AmountSlider(ui);
  popup.교환하기 = ui.Button(confirm, theme::kGold, {.height = 72});
}
