#pragma once
#include "goods/reword.h"

// Given while a button is pressed that asks before it takes much: whether it holds a purchase back for its question.
inline std::function<bool(const std::vector<_Reword_Item>& price)> PurchaseHeldBack;
