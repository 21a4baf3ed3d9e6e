#pragma once
#include "backend/subject.h"

namespace backend {

// The oldest first: {"player", "inDate", "content"}.
Json LogsOfTitle(Context& context, const std::string& title);
// The id up to which the player's logs have to go, so that the others take no more than so many bytes; empty where all
// may stay.
std::string LastLogBeyond(Context& context, int64_t most_bytes);

}  // namespace backend
