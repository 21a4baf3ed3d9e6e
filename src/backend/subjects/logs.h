#pragma once
#include "backend/subject.h"

namespace backend {

// The oldest first: {"player", "inDate", "content"}.
Json LogsOfTitle(Context& context, const std::string& title);
int64_t BytesOfLogs(Context& context);  // of the player
// The id up to which his logs have to go, to make room for so many bytes.
std::string LastLogOf(Context& context, int64_t bytes);

}  // namespace backend
