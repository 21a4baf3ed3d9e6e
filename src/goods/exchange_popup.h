#pragma once
#include "goods/reword.h"
#include "shell/parts/amount_picker.h"

// Turns one kind of goods into another, as many times as the slider says. A subclass tells the deal; its template is a
// head and `Deal(ui, popup)`. It begins when it starts, so after its opener has filled it.
class ExchangePopup : public CountingPurchase_Info {
 public:
  virtual int Most() const = 0;  // exchanges that can be made now
  virtual _Reword_Item Price(int count) const = 0;
  virtual _Reword_Item Gain(int count) const = 0;
  virtual bool Buy() = 0;  // Select_Count() of them; a true closes the popup

  void 최대교환횟수() override { Max_Count(Most()); }
  void GetInfo(int count) override;
  void ChangeBtn() override;
  void Started() override;

  struct Side;
  engine::Part<Side> 교환비용, 획득재화;
};
void Deal(engine::Ui& ui, ExchangePopup& popup);
