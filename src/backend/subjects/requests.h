#pragma once
#include "backend/subject.h"

namespace backend {

// Keeps the answer to the player's request; false where one with this id was carried out before.
bool KeepAnswer(Context& context, const std::string& id, const Json& body);
std::optional<Json> KeptAnswer(Context& context, const std::string& id);

}  // namespace backend
