#pragma once
#include "backend/subject.h"

namespace backend {

// The oldest first: {"player", "inDate", "content"}.
Json LogsOfTitle(Context& context, const std::string& title);
// Leaves the player's newest logs, once all take more than so many bytes.
void DropOldLogs(Context& context, int64_t most_bytes);

}  // namespace backend
