#pragma once
#include "engine/widgets/ui.h"
#include "goods/reword.h"

// Asks before something dear or final. Its texts are given in the player's language. It only shows the price, and
// refuses a yes that can't be paid; paying is the action's own business.
//
//   ConfirmBox{.title = title, .text = question, .price = Reset().Price(), .yes = [] { Reset().Run(); }}.Open();
struct ConfirmBox {
  std::string title, text;
  engine::Picture picture;
  std::function<void(engine::Ui&)> figure;  // in its place, for what is put together from several
  std::vector<_Reword_Item> price;          // as it comes to now: an action's Price(), or PriceNow
  std::string yes_label;                    // empty: "Confirm"
  bool danger = false;                      // it can't be undone: the button is red
  // Called after the box has closed. Hold a screen in them by Ref.
  std::function<void()> yes, no;

  void Open() const;
};
