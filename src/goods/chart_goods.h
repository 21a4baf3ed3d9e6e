#pragma once
#include "goods/reword.h"
#include "shell/public_library.h"

// For charts that pay goods.

// The amount of some goods that is worth so much spinel, at least 1 and in round numbers.
int AmountWorth(Reword goods, double spinel);
double WorthOf(const _Reword_Item& item);  // in spinel
// Whether it is money of the season's fair, which ends with the season.
bool IsOfEvent(Reword kind);

// A column with goods by their name in mails.
struct GoodsName {
  static Json Write(Reword goods);
  static void Read(const Json& json, Reword& goods);
};
