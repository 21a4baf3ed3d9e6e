#pragma once
#include "backend/subject.h"

namespace backend {

// Whether receipts of the practice store count: in a game's own service, and where the operator has said so.
bool TakesPracticeReceipts(Context& context);
void KeepSetting(Context& context, const std::string& name, const std::string& value);
// The setting that holds where players reach the server, which its start writes down. `set` doesn't list it.
inline constexpr const char* kAddress = "address";

}  // namespace backend
