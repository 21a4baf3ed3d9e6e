#pragma once
#include "backend/backend.h"

namespace backend {

// What the game tells its service, as a file, so that a server needs none of the game's code.
void WriteDescription(const Options& options, const std::filesystem::path& file);
// Throws when the file can't be read.
Options ReadDescription(const std::filesystem::path& file);

}  // namespace backend
