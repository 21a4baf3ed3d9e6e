#pragma once
#include <gtest/gtest.h>

#include "server/game_clock.h"
#include "server/tables/table.h"

// New records without charts or a service, for what only one feature's tables do. What all tables promise is tested in
// tables_test.cpp.
class TableTest : public testing::Test {
 protected:
  TableTest() { game.Of<GameClock>().time = engine::ServerTime(2026, 12, 26, 10, 30); }

  static bool Read(TableName table, const Json& row) { return Table::Of(table).Read(row); }
  static bool ReadText(TableName table, const char* row) { return Read(table, Json::parse(row)); }
  static void TakeOver(TableName table, const Json& older_row) { Table::Of(table).Create(&older_row); }

  GameManager game;
};
