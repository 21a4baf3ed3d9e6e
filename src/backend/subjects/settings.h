#pragma once
#include "backend/subject.h"

namespace backend {

// Whether receipts of the practice store count: in a game's own service, and where the operator has said so.
bool TakesPracticeReceipts(Context& context);

}  // namespace backend
