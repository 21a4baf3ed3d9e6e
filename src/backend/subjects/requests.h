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

// What has to go, so that the player keeps to that: his answers before and his logs up to these dates.
struct Excess {
  bool is_full = false;  // not even that makes enough room
  std::string answers, logs;
};
Excess ExcessOf(Context& context);
void Forget(Context& context, const Excess& excess);

}  // namespace backend
