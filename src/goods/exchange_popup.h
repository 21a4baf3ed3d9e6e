#pragma once
#include "goods/paid_action.h"
#include "shell/parts/amount_picker.h"

// Turns one kind of goods into another, as many times as the slider says. A subclass tells the deal; its template is a
// head and `Deal(ui, popup)`. It begins when it starts, so after its opener has filled it.
class ExchangePopup : public CountingPurchase_Info {
 public:
  virtual int Most() const = 0;                   // exchanges that can be made now
  virtual PaidAction Offer(int count) const = 0;  // with one price and one gain; once it is done, the popup closes

  void 최대교환횟수() override { Max_Count(Most()); }
  void GetInfo(int count) override;
  void ChangeBtn() override;
  void Created() override;
  void Started() override;

  struct Side;
  engine::Part<Side> 교환비용, 획득재화;
};
void Deal(engine::Ui& ui, ExchangePopup& popup);
