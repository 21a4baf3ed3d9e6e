#pragma once
#include "backend/subject.h"

namespace backend {

// Keeps the answer to the player's request; false where one with this id was carried out before.
bool KeepAnswer(Context& context, const std::string& id, const Json& body);
std::optional<Json> KeptAnswer(Context& context, const std::string& id);

// Keeps all that the player stores within his share of the disk, which it returns, in bytes. It grows with the time
// since he began. His oldest logs make room; where they are not enough, it refuses with 413.
constexpr int64_t kFirstShare = 8 << 20;
int64_t KeepToShare(Context& context);

}  // namespace backend
