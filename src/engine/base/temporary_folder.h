#pragma once
#include <unistd.h>

#include "prelude.h"

namespace engine {

// A new folder that is deleted with this object. It lies in memory where that is possible: a killed process loses
// nothing of it either, and it is much faster.
struct TemporaryFolder {
  TemporaryFolder() {
    const std::filesystem::path memory = "/dev/shm";
    const auto parent = std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path();
    std::string name = (parent / "wayblade-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    path = name;
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  TemporaryFolder(const TemporaryFolder&) = delete;

  std::filesystem::path path;
};

}  // namespace engine
