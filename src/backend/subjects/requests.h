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
int64_t LeftForLogs(Context& context);  // negative where not even his logs could make enough room

// What has to go, so that the player keeps to that: his answers before and his logs up to these dates.
struct Excess {
  std::string answers, logs;
  explicit operator bool() const { return !answers.empty() || !logs.empty(); }
};
Excess ExcessOf(Context& context, int64_t left_for_logs);
// Deletes a part of that. Returns whether there may be more.
bool Forget(Context& context, const Excess& excess);

}  // namespace backend
