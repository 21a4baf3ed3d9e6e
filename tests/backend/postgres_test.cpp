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
  try {
    host::ConnectToPostgres(false_one);
    FAIL() << "it has the password";
  } catch (const backend::DatabaseError& error) {
    EXPECT_TRUE(std::string(error.what()).contains("channel binding")) << error.what();
  }
  for (const char* wish : {"&channel_binding=prefer", "&sslmode=disable"}) {
    SCOPED_TRACE(wish);
    try {
      host::ConnectToPostgres(false_one + wish);
    } catch (const backend::DatabaseError& error) {
      EXPECT_FALSE(std::string(error.what()).contains("channel binding")) << error.what();
    }
  }
}

}  // namespace
