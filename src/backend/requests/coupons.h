#pragma once
#include "backend/request.h"

namespace backend {

// {"itemObject"}: a list of {"item": {"item", "count"}}. 404 for a wrong code and 429 after ten of them in an hour, 409
// when the player has used it, 412 outside its dates or when it is used up.
inline Request UseCoupon(const std::string& code) { return {"useCoupon", {{"code", code}}}; }

}  // namespace backend
