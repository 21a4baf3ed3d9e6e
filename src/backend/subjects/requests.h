#pragma once
#include "backend/subject.h"

namespace backend {

// Keeps the answer to the player's request; false where one with this id was carried out before.
bool KeepAnswer(Context& context, const std::string& id, const Json& body);
std::optional<Json> KeptAnswer(Context& context, const std::string& id);

// Writes what a player's whole save takes; less may still find room on a full disk.
void WriteLikeASave(Context& context);

// Of the disk, for all that a player stores, in bytes. It grows as he needs it, by as much again each time, out of what
// all players of his address have for a day.
constexpr int64_t kFirstShare = 512 << 10;
struct Share {
  int64_t whole = 0, left_for_logs = 0;  // where that is negative, not even his logs could make enough room
};
Share ShareOf(Context& context);

// What has to go, so that the player keeps to his share: his answers before and his logs up to these dates.
struct Excess {
  std::string answers, logs;
  explicit operator bool() const { return !answers.empty() || !logs.empty(); }
};
Excess ExcessOf(Context& context, Share share);
// Deletes a part of that. Returns whether there may be more.
bool Forget(Context& context, const Excess& excess);

}  // namespace backend
