#pragma once
#include <gtest/gtest.h>

#include "backend/backend.h"
#include "engine/base/temporary_folder.h"

// A service in a folder of its own, with a clock that the test moves.
class ServiceTest : public testing::Test {
 protected:
  ServiceTest() {
    options.now = [this] { return now.load(); };
  }
  // Starts the service, again where it runs.
  backend::Backend& Start() {
    service.reset();
    return *(service = std::make_unique<backend::Backend>(options));
  }
  static backend::Account Player(const std::string& name) { return {name, "the secret of " + name}; }

  const engine::TemporaryFolder temporary;
  const std::filesystem::path& folder = temporary.path;
  std::atomic<backend::Utc> now = backend::Utc(std::chrono::sys_days(std::chrono::year(2026) / 5 / 6));
  backend::Options options{.path = folder / "korea.db"};
  std::unique_ptr<backend::Backend> service;
};
