#pragma once
#include "backend/subject.h"

namespace backend {

// Puts a player whom the operator has blocked out of all channels. The games that show his lines hear of it.
void SilenceShutOut(Context& context, const std::string& player);

}  // namespace backend
