#include "host/postgres.h"

#include <gtest/gtest.h>

#include "backend/database.h"
#include "service/scratch_postgres.h"

namespace {

// Who has taken the address of a database on another machine has a certificate too, and asks for the password in clear.
TEST(Postgres, OnAnotherMachineProvesItselfBeforeItGetsThePassword) {
  ScratchPostgres postgres;
  EXPECT_NO_THROW(host::ConnectToPostgres(postgres.MoveAway("scram-sha-256")));
  const std::string false_one = postgres.MoveAway("password");
  const auto complaint = [](const std::string& address) {
    try {
      host::ConnectToPostgres(address);
      return std::string("none");
    } catch (const backend::DatabaseError& error) {
      return std::string(error.what());
    }
  };
  constexpr const char* kRefusal = "channel binding";
  EXPECT_TRUE(complaint(false_one).contains(kRefusal));
  for (const char* wish : {"&channel_binding=prefer", "&sslmode=disable"}) {
    EXPECT_FALSE(complaint(false_one + wish).contains(kRefusal)) << wish;
  }

  const engine::TemporaryFolder folder;
  std::ofstream(folder.path / "services") << "[game]\nhost=far.example\n";
  std::string without_host = false_one;
  without_host.erase(false_one.find("far.example"), std::strlen("far.example"));
  setenv("PGSERVICEFILE", (folder.path / "services").c_str(), 1);
  EXPECT_TRUE(complaint(without_host + "&service=game").contains(kRefusal));
  EXPECT_EQ(complaint(without_host), "none") << "it is this machine's";
  setenv("PGHOST", "far.example", 1);
  EXPECT_TRUE(complaint(without_host).contains(kRefusal));
  for (const char* name : {"PGSERVICEFILE", "PGHOST"}) unsetenv(name);
}

}  // namespace
