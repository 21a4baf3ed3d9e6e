#pragma once
#include "backend/subject.h"

namespace backend {

void KeepSetting(Context& context, const std::string& name, const std::string& value);
// The setting that holds where players reach the server, which its start writes down. `set` doesn't list it.
inline constexpr const char* kAddress = "address";
// Followed by one where they reached it before: how long it still counts as the server's own.
inline constexpr const char* kFormerAddress = "former address ";

}  // namespace backend
