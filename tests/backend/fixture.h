#pragma once
#include <gtest/gtest.h>

#include "backend/backend.h"

// A service in a folder of its own, with a clock that the test moves.
class ServiceTest : public testing::Test {
 protected:
  ServiceTest() {
    options.now = [this] { return now.load(); };
  }
  ~ServiceTest() override {
    service.reset();
    std::filesystem::remove_all(folder);
  }

  // Starts the service, again where it runs.
  backend::Backend& Start() {
    service.reset();
    return *(service = std::make_unique<backend::Backend>(options));
  }
  static backend::Account Player(const std::string& name) { return {name, "the secret of " + name}; }

  const std::filesystem::path folder = [] {
    // In memory where there is such a folder: a killed process loses nothing of it either, and it is much faster.
    const std::filesystem::path memory = "/dev/shm";
    const auto parent = std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path();
    std::string name = (parent / "wayblade-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
    return name;
  }();
  std::atomic<backend::Utc> now = backend::Utc(std::chrono::sys_days(std::chrono::year(2026) / 5 / 6));
  backend::Options options{.path = folder / "korea.db"};
  std::unique_ptr<backend::Backend> service;
};
