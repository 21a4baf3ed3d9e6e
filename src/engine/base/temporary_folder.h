#pragma once
#include <unistd.h>

#include "prelude.h"

namespace engine {

// A new folder that is deleted with this object. It lies in memory where that is possible: a killed process loses
// nothing of it either, and it is much faster.
struct TemporaryFolder {
  TemporaryFolder()
      : TemporaryFolder(std::filesystem::exists("/dev/shm") ? "/dev/shm" : std::filesystem::temp_directory_path()) {}
  explicit TemporaryFolder(const std::filesystem::path& parent) {
    std::string name = (parent / "wayblade-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    path = name;
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  TemporaryFolder(const TemporaryFolder&) = delete;

  std::filesystem::path path;
};

}  // namespace engine
