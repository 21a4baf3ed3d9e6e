#pragma once
#include "backend/database.h"

namespace host {

// One connection to the PostgreSQL database at `address` ("postgresql://…"), which any number of servers may share.
std::unique_ptr<backend::Database> ConnectToPostgres(const std::string& address);

}  // namespace host
