#pragma once
#include <unistd.h>

#include "prelude.h"

namespace engine {

// A new folder that is deleted with this object. It lies in memory where that is possible: a killed process loses
// nothing of it either, and it is much faster.
struct TemporaryFolder {
  TemporaryFolder() : TemporaryFolder(FastestPlace()) {}
  explicit TemporaryFolder(const std::filesystem::path& parent) {
    std::string name = (parent / "wayblade-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    path = name;
  }
  ~TemporaryFolder() {
    std::error_code left_over;  // such as by a process that still writes there
    std::filesystem::remove_all(path, left_over);
  }
  TemporaryFolder(const TemporaryFolder&) = delete;

  std::filesystem::path path;

 private:
  static std::filesystem::path FastestPlace() {
    constexpr uintmax_t kEnough = 1 << 30;  // a container has 64 MB there, which a few saves fill
    std::error_code missing;
    const uintmax_t room = std::filesystem::space("/dev/shm", missing).available;
    return !missing && room >= kEnough ? "/dev/shm" : std::filesystem::temp_directory_path();
  }
};

}  // namespace engine
