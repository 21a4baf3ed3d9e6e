#pragma once
#include "backend/database.h"

namespace host {

// One connection to the PostgreSQL database at `address` ("postgresql://…"), which any number of servers may share.
// Throws where it holds none of the game's data and that may not begin.
std::unique_ptr<backend::Database> ConnectToPostgres(const std::string& address, bool may_begin = true);

}  // namespace host
