#pragma once
#include "goods/reword.h"

// What the hero would have won in so many minutes at his stage, in the order in which it is shown. Goods that come to
// nothing are left out.
std::vector<_Reword_Item> OfflineReward(int minutes);
