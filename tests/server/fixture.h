#pragma once
#include "game_test.h"

// For the tests of what is loaded and saved.
class ServerTest : public GameTest {
 protected:
  // The player's row as the service has it.
  Json Row(TableName table) {
    const Json rows = Service().Call(backend::ReadOwnRows(std::string(table), 1)).Rows();
    return rows.empty() ? Json() : rows.front();
  }
};
