#pragma once
#include "backend/request.h"

namespace backend {

// Also asks a server who it is. {"serverStatus", "proof"}: see `ProvenKey`; empty where this isn't its address.
inline Request ServerStatus(const std::string& word, const std::string& address) {
  return {"serverStatus", {{"word", word}, {"address", address}}};
}

}  // namespace backend
