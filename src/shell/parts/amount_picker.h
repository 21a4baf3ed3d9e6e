#pragma once
#include "shell/popup.h"

// Chooses a whole number with a slider, − and +, which can be held. It fits into any screen:
//
//   screen.sweeps = AmountSlider(ui);
//   …
//   sweeps->on_change = [this](int count) { price->Setting(Reword::황금열쇠, count); };
//   sweeps->SetRange(1, keys);
class AmountPicker : public engine::Component {
 public:
  // Keeps the amount as far as it can. Where `most` is below `least` (nothing can be had), the amount is `most`.
  void SetRange(int least, int most);
  void Set(int amount);  // within the range
  int Amount() const { return amount_; }
  int Most() const { return most_; }
  std::function<void(int amount)> on_change;  // after each SetRange and Set, and each change by the player

  engine::Part<engine::Text> 현재카운트;
  engine::Part<engine::Button> PlusBtn, MinusBtn;
  engine::Part<engine::Slider> slider;

  void Created() override;

 private:
  void BindStep(engine::Button& button, int step);
  int least_ = 1, most_ = 1, amount_ = 1;
  bool moves_slider_ = false;
};
AmountPicker* AmountSlider(engine::Ui& ui, const engine::Box& box = {});

// The base of the popups that buy several of a thing. A subclass takes its data and then calls 최대교환횟수. Its
// template ends with `PickAndConfirm(ui, popup, "구매")`. For goods against goods there is ExchangePopup.
class CountingPurchase_Info : public PopUp_abstract {
 public:
  virtual void 최대교환횟수() = 0;      // works out the largest quantity and gives it to Max_Count
  virtual void GetInfo(int value) = 0;  // shows the totals of a quantity
  virtual void ChangeBtn() = 0;         // buys

  int Select_Count() const { return picker->Amount(); }
  void Select_Count(int count) { picker->Set(count); }
  int Max_Count() const { return picker->Most(); }
  void Max_Count(int count);  // and begins again at 1; at 0 where nothing can be had

  engine::Part<AmountPicker> picker;
  engine::Part<engine::Button> 교환하기;

  void Created() override;
};
void PickAndConfirm(engine::Ui& ui, CountingPurchase_Info& popup, std::string_view confirm);
