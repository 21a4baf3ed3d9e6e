#pragma once
#include "backend/request.h"

namespace backend {

// {"itemObject"}: a list of {"item": {"item", "count"}}. 404 for a wrong code, 409 when the player has used it, 412
// outside its dates or when it is used up. With `mail`, a request that inserts a row, the player also gets such a row
// for each of the goods, with its "item" and "count".
inline Request UseCoupon(const std::string& code) { return {"useCoupon", {{"code", code}}}; }
inline Request UseCoupon(const std::string& code, const Request& mail) {
  return {"useCoupon", {{"code", code}, {"mail", mail.body}}};
}

}  // namespace backend
