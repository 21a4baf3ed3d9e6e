#pragma once
#include "goods/paid_action.h"

// The one whose run is under way, if any. Who follows the goods learns by it what brings them.
inline const PaidAction* RunningAction = nullptr;
