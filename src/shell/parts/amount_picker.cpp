#include "shell/parts/amount_picker.h"

#include "engine/base/numbers.h"

using namespace engine;

namespace {

// On a long scale each digit has as much room as the next, so that small amounts can be set too.
bool IsLong(int64_t range) {
  constexpr int kStepsOfAFinger = 200;
  return range > kStepsOfAFinger;
}

// Two digits are all that a finger can choose there.
int64_t Rounded(double amount) {
  int64_t unit = 1;
  while (amount / static_cast<double>(unit) >= 100) unit *= 10;
  return std::llround(amount / static_cast<double>(unit)) * unit;
}

}  // namespace

void AmountPicker::Created() {
  slider->OnChange([this](float place) {
    // A float holds great amounts only roughly: its end means the most, and it never corrects what code has set.
    if (moves_slider_) return;
    const int64_t chosen =
        IsLong(int64_t{most_} - least_) ? Rounded(least_ + std::expm1(place)) : least_ + std::lround(place);
    Set(place >= slider->Max() ? most_ : static_cast<int>(std::min<int64_t>(chosen, most_)));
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
  const bool is_long = IsLong(int64_t{most_} - least_);
  const auto place = [&](int of) {
    const double above = static_cast<double>(of) - least_;
    return static_cast<float>(is_long ? std::log1p(above) : above);
  };
  slider->SetWhole(!is_long);
  slider->SetLimits(0, place(most_));
  slider->Set(place(amount_));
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
