#pragma once
#include <gtest/gtest.h>

#include "backend/backend.h"
#include "engine/base/temporary_folder.h"

class ScratchPostgres;

// A service in a folder of its own, with a clock that the test moves. It starts on a Wednesday at 09:00 of the server.
class ServiceFixture : public testing::Test {
 protected:
  ServiceFixture();
  // Starts the service, again where it runs.
  backend::Backend& Start();
  // The machine was started anew, so long before the service is.
  void Boot(std::chrono::minutes before = {});
  // The session of a player who is signed in and has this nickname. It lasts until the next start.
  backend::Session& Named(const std::string& name);
  static backend::Account Player(const std::string& name) { return {name, "the secret of " + name}; }
  void Pass(std::chrono::milliseconds time) { now = now.load() + time; }
  // Runs `act` for 0, 1, … at the same moment, each on a thread of its own, and counts the statuses that it returns.
  static std::map<int, int> Race(int count, const std::function<int(int)>& act);
  // The PostgreSQL of this test process, started when it is first needed.
  static ScratchPostgres& Postgres();
  void UsePostgres();
  std::unique_ptr<backend::Database> Data() const;  // beside the service

  const engine::TemporaryFolder temporary;
  const std::filesystem::path& folder = temporary.path;
  std::atomic<backend::Utc> now = backend::Utc(std::chrono::sys_days(std::chrono::year(2026) / 5 / 6));
  std::atomic<backend::Utc> booted_at = now.load() - std::chrono::days(1);
  std::atomic<std::chrono::minutes> wrong_by{};  // the machine's date
  std::atomic<bool> is_right = false;            // that, as the network has set it
  backend::Options options{.path = folder / "korea.db"};
  std::unique_ptr<backend::Backend> service;

 private:
  std::map<std::string, backend::Session> sessions_;
};

// The tests of a subject, which run on SQLite and on PostgreSQL:
//   class BackendChat : public ServiceTest {};
//   ON_BOTH_DATABASES(BackendChat);
//   TEST_P(BackendChat, …) { Named("Ann").Call(…); }
class ServiceTest : public ServiceFixture, public testing::WithParamInterface<std::string> {
 protected:
  ServiceTest() {
    if (GetParam() == "postgresql") UsePostgres();
  }
};
#define ON_BOTH_DATABASES(Suite)                                             \
  INSTANTIATE_TEST_SUITE_P(, Suite, testing::Values("sqlite", "postgresql"), \
                           [](const auto& database) { return database.param; })
