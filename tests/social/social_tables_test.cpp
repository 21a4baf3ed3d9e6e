#include "progress/attendance.h"
#include "server/table_fixture.h"

namespace {

using engine::ServerTime;

using SocialTables = TableTest;

TEST_F(SocialTables, OtherPlayersWriteTheLikes) {
  Attendance& state = game.Of<Attendance>();
  Read("Attendance", {{"Popularity", 31}, {"Popularity_InitDay", "2026-12-27T00:00:00Z"}});
  EXPECT_EQ(state.Popularity, 31);
  EXPECT_FALSE(Table::Of("Attendance").Write().contains("Popularity"));
  EXPECT_EQ(state.Popularity_InitDay, ServerTime(2027, 1, 1)) << "without a list it is emptied next month";
}

}  // namespace
