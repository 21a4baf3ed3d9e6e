#pragma once
#include "backend/subject.h"

namespace backend {

void KeepSetting(Context& context, const std::string& name, const std::string& value);
// The setting that holds where players reach the server, which its start writes down. `set` doesn't list it.
inline constexpr const char* kAddress = "address";
// Where they reached it before, if that was by TLS: at any other address, another program may answer.
inline constexpr const char* kFormerAddress = "former address";

}  // namespace backend
