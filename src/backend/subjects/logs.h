#pragma once
#include "backend/subject.h"

namespace backend {

// The oldest first: {"player", "inDate", "content"}.
Json LogsOfTitle(Context& context, const std::string& title);

}  // namespace backend
