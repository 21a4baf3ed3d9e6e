#pragma once
#include "backend/subject.h"

namespace backend {

void KeepSetting(Context& context, const std::string& name, const std::string& value);
// The setting that holds where players reach the server, which its start writes down. `set` doesn't list it.
inline constexpr const char* kAddress = "address";
// Where they reached it before is kept, too, if that was by TLS: at any other address, another program may answer. Each
// of these settings is named by its address; older servers kept only the last one, under this name.
inline constexpr const char* kFormerAddress = "former address";

}  // namespace backend
