#pragma once
#include "prelude.h"

namespace backend {

// Reads JSON from anyone, in a time that grows only with its length. Nothing where it isn't JSON, is nested deeper
// than any request or answer, or names a member twice.
std::optional<Json> ReadJson(std::string_view text);

}  // namespace backend
