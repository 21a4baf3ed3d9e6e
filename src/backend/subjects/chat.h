#pragma once
#include "backend/subject.h"

namespace backend {

// Puts a player whom the operator blocks out of all channels, and tells the games that show his lines; or lets him in.
void ShutOutOfChat(Context& context, const std::string& player, bool out);

}  // namespace backend
