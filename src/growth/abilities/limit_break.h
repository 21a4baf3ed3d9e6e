#pragma once
#include "goods/reword.h"
#include "growth/abilities/ability_state.h"

// The limit break and its black market. An action that is refused tells why.

constexpr int kLimitBreakPrice = 300;  // ability stones

// Whether a stat has what the next awakening asks of it; after the last, none has.
bool MeetsNextStage(Ablity_type type);
bool AllLimitsReached();

// Offers three options (`ChoiceAbility`). The chosen one breaks, and the other two are gained. When the game pauses or
// ends before the choice, the first one breaks; they are saved with their price, so after a kill it does at the load.
bool DrawLimitBreak();
void BreakOption(size_t index);  // nothing happens where none waits

std::vector<_Reword_Item> 한계돌파_초월_비용();
bool TranscendLimits();

// The day's five entries, bought all together: each raises a stat's maximum by its amount, and its level by half of it.
struct BlackMarket {
  static constexpr int kRefreshesADay = 5;

  static void Time_Check();  // stocks it on a new day; before all that follows

  static _Reword_Item BuyPrice();
  static bool Buy();
  static _Reword_Item RefreshPrice();
  static bool Refresh();  // other stats
  static _Reword_Item RegradePrice() { return {Reword::재설정권, 3}; }
  static bool Regrade();  // other grades, but for the best
  static _Reword_Item ReopenPrice();
  static bool Reopen();  // after the purchase, as on a new day
};
