#include "server/device_copy.h"

#include "game_test.h"

namespace {

using engine::ServerTime;

class DeviceCopyTest : public GameTest {};

// Or whoever went to bed while his server's clock was ahead would get nothing for the night.
TEST_F(DeviceCopyTest, KnowsWhenARowWasTakenThatAWrongClockHasDated) {
  const ServerTime now(2026, 3, 2, 8), evening = now.AddHours(-10), wrong = now.AddDays(32);
  data.local_Time.Quiet(now);
  const std::filesystem::path file = folder.path / "copy.json";
  std::ofstream(file) << Json{{"tables", {{"PlayerInfo", {{"taken", evening.ToText()}, {"columns", Json::object()}}}}}};
  DeviceCopy copy;
  copy.Load(file);
  for (const auto& [table, written, mended] :
       {std::tuple("PlayerInfo", wrong, evening), {"PlayerInfo", evening, evening}, {"Weapon", wrong, now}}) {
    Json row{{"updatedAt", written.ToText()}};
    copy.MendDate(table, row);
    EXPECT_EQ(row["updatedAt"], mended.ToText()) << table;
  }
}

}  // namespace
