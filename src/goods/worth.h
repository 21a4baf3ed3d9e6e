#pragma once
#include "goods/reword.h"

// What goods are worth in spinel; 0 for what charts don't pay, such as gold.
double SpinelWorth(const _Reword_Item& goods);
