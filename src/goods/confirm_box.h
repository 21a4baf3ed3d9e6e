#pragma once
#include "engine/widgets/ui.h"
#include "goods/paid_action.h"

// Asks before something dear or final. Its texts are given in the player's language.
//
//   ConfirmBox{.title = title, .text = question, .action = ResetTraits, .yes = [] { … }}.Open();
//
// What would be refused tells why instead of the question. Only for goods that are missing it opens, with a grey yes,
// unless a PriceButton opens it, which has told the price. The yes sells what was shown: where another price has come
// since, and when a new day begins under a question with a price, it closes.
struct ConfirmBox {
  static constexpr const char* kPopup = "확인상자";
  std::string title, text;
  engine::Picture picture;
  std::function<void(engine::Ui&)> figure;  // in its place, for what is put together from several
  std::function<PaidAction()> action;       // gives the price, and is run by a yes
  std::vector<_Reword_Item> price;          // without an action: only shown, and needed for a yes
  std::string yes_label;                    // empty: "Confirm"
  bool danger = false;                      // it can't be undone: the button is red
  // Called after the box has closed, `yes` only when the action was done. Hold a screen in them by Ref.
  std::function<void()> yes, no;

  void Open() const;
};
