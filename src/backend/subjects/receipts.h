#pragma once
#include "backend/subject.h"

namespace backend {

// Whether the running transaction has paid for this product, with a receipt that it uses.
bool IsPaidNow(Context& context, const std::string& product);

}  // namespace backend
