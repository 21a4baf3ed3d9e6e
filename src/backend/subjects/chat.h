#pragma once
#include "backend/subject.h"

namespace backend {

// Puts a player whom the operator blocks out of all channels, and tells the games that show his lines; or lets him in.
void ShutOutOfChat(Context& context, const std::string& player, bool out);

// The id of who last wrote under this nickname, which he may have changed since; empty where nobody has.
std::string LastSpeakerCalled(Context& context, const std::string& nickname);

}  // namespace backend
