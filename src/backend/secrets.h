#pragma once
#include "prelude.h"

namespace backend {

// 256 random bits, as text.
std::string RandomText();
// What is stored of a secret. It is enough for random ones, which nobody can guess.
std::string HashOf(const std::string& secret);
// Takes the same time for every wrong text.
bool SameSecret(const std::string& one, const std::string& other);

}  // namespace backend
