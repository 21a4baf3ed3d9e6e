#pragma once
#include "backend/subject.h"

namespace backend {

void KeepSetting(Context& context, const std::string& name, const std::string& value);
// The setting that holds where players reach the server, which its start writes down. `set` doesn't list it.
inline constexpr const char* kAddress = "address";
// One that holds where the server has moved to, for the games that still come to the old address.
inline constexpr const char* kNewAddress = "newAddress";

}  // namespace backend
