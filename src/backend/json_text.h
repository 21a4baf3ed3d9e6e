#pragma once
#include "prelude.h"

namespace backend {

// How deep lists and objects may lie in each other. An answer has room to wrap whatever a request has brought.
constexpr size_t kDeepestRequest = 24, kDeepestAnswer = 48;

// Reads JSON from anyone, in a time that grows only with its length. Nothing where it isn't JSON, is nested too deep,
// has more values than `most` or names a member twice.
std::optional<Json> ReadJson(std::string_view text, size_t deepest = kDeepestAnswer,
                             size_t most = std::numeric_limits<size_t>::max());
// What a file on this device holds; null where that can't be read.
Json ReadJsonFile(const std::filesystem::path& file);

// What reading and holding JSON costs beside its text: the same megabyte is one text or 300,000 empty lists.
int64_t WeightOf(const Json& json);

}  // namespace backend
