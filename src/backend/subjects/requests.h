#pragma once
#include "backend/subject.h"

namespace backend {

// Keeps the answer to the player's request; false where one with this id was carried out before.
bool KeepAnswer(Context& context, const std::string& id, const Json& body);
std::optional<Json> KeptAnswer(Context& context, const std::string& id);

// Writes what a player's whole save takes; less may still find room on a full disk.
void WriteLikeASave(Context& context);

// For all that a player stores on a server, in bytes: fifty times a late player's rows, and a week's logs.
constexpr int64_t kQuota = 4 << 20;
// His oldest logs make room for the rest. Refuses with 413 where that isn't enough.
void KeepToQuota(Context& context);

}  // namespace backend
