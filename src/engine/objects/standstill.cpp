/*
 * Counts the shown questions instead of flagging one, so overlapping ones hold time until the last
 * is hidden.
 */
#include "engine/objects/standstill.h"

#include "engine/widgets/by_hand.h"

namespace engine {

int Standstill::shown_ = 0;

bool Standstill::Holds() { return shown_ > 0 && !ByHand::IsAway(); }

}  // namespace engine
