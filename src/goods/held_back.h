#pragma once
#include "goods/reword.h"

// Given while a PriceButton is pressed, which asks before it takes much: whether it holds a purchase back for that.
inline std::function<bool(const std::vector<_Reword_Item>& price)> PurchaseHeldBack;
